/*
 * Serves the cloud drive interface over HTTP. Authorizing fetches the accounts on offer, lets the
 * user pick one and keeps its token in the secure store. The other calls read that token again
 * each time and send it as a bearer header, so they reject until an account has been chosen.
 */
import { DRIVE_BASE } from '@/constants/sites'
import { t } from '@/i18n/i18n'
import type { CloudDrive, DriveAccount } from '@/platform/cloud-drive'
import { secureStore } from '@/platform/secure-store'
import { Alert } from '@/utils/overlays'
import { AT_A_FORM, exchange } from './exchange'

/** What opens the drive that the user has let the app into. */
const TOKEN = 'driveToken'

async function ask<T>(
  path: string,
  query: Record<string, string | null> = {},
  body?: object,
): Promise<T> {
  const token = await secureStore.get(TOKEN)
  if (!token) throw new Error('the app has not been let into the drive')
  // Null and empty values are dropped, as URLSearchParams would write null out as the text "null".
  // So { drive: 'd', folder: '', marker: null } becomes "drive=d".
  const given = Object.entries(query).flatMap(([name, value]) => (value ? [[name, value]] : []))
  const answer = await exchange(
    `${DRIVE_BASE}/${path}?${new URLSearchParams(given)}`,
    {
      ...AT_A_FORM,
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    },
    body && { method: 'POST', body: JSON.stringify(body) },
  )
  return answer.json()
}

interface KnownAccount {
  name: string
  token: string
}

/** Closing the dialog refuses. */
const chooseAccount = (accounts: readonly KnownAccount[]): Promise<KnownAccount> =>
  new Promise((resolve, reject) => {
    // A promise settles once: after a choice this late call changes nothing, and after a cancel it
    // is what rejects.
    const refuse = () => reject(new Error('the user has not let the app into the drive'))
    const shown = Alert.show({
      title: t('drive_let_in'),
      buttons: [
        { text: t('cancel') },
        ...accounts.map((account) => ({ text: account.name, onPress: () => resolve(account) })),
      ],
      // A button's own function comes right after.
      onClose: () => queueMicrotask(refuse),
    })
    // Without a dialog no button could settle the promise, and the caller would wait forever.
    if (!shown) refuse()
  })

const getUserInfo = (): Promise<DriveAccount> => ask('account')

/** A drive at an address from the settings, for browsers and tests. */
export const driveClient: CloudDrive = {
  async authorize() {
    const answer = await exchange(`${DRIVE_BASE}/accounts`, AT_A_FORM)
    const { token } = await chooseAccount(await answer.json())
    // The token must be stored before the next line, because `ask` takes it from the store.
    await secureStore.set(TOKEN, token)
    return getUserInfo()
  },
  getUserInfo,
  getDriveInfo: () => ask('drives'),
  getFiles: (drive, folder, marker) => ask('files', { drive, folder, marker }),
  getVideos: (drive, query, marker) => ask('videos', { drive, query, marker }),
  getFileInfo: (drive, file) => ask('file', { drive, file }),
  getVideoInfo: (drive, file) => ask('video', { drive, file }),
  // The third argument is a body, which turns the request into a POST.
  updateVideoInfo: (drive, file, cursor) => ask('place', { drive, file }, { cursor }),
}
