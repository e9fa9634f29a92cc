import { type LabelUses, readLabelUses } from '@/db/label-uses'
import { useCounted } from '../useCounted'

const COUNTED = ['user_items', 'feeds'] as const

/** What carries each of the user's labels, live; undefined until it is counted. */
export const useLabelUses = (uid: string): ReadonlyMap<string, LabelUses> | undefined =>
  useCounted(uid, COUNTED, readLabelUses)
