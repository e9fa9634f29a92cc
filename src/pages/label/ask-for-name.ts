import { type TextKey, t } from '@/i18n/i18n'
import { Confirm } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import type { Refusal } from './label-changes'

/** Asks for the name of something new and tells how its adding went. */
export function askForName(title: TextKey, add: (name: string) => Promise<Refusal>): void {
  Confirm.show({
    title: t(title),
    onConfirm: async (name) => showMsg(t((await add(name)) ?? 'add_success')),
  })
}
