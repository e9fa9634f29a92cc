import { atom } from 'jotai'
import type { LabelRef } from '@/types/record'
import type { HeadTab } from './user-setting'

/** A tab of Home, or a filter alone, as its editor hands it back; null when none is waiting. */
export const selectedFilterAtom = atom<Required<HeadTab> | null>(null)

/** The labels picked for a tab of Home, by the tab's key; empty when none are waiting. */
export const selectedLabelByTabAtom = atom<Record<string, LabelRef[]>>({})
