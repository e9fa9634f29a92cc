import { atom } from 'jotai'
import type { UserItemWithInfo } from '@/types/record'

/** The works that the list of the record showed last; posters are made of them. */
export const personalItemAtom = atom<readonly UserItemWithInfo[]>([])
