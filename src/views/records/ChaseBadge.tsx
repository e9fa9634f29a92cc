/*
 * Shows a tag for a tracked series, or nothing while there is no summary for it. The item, its
 * entry in the shared cache and the current time give the summary, and chaseHeadline reduces that
 * to a text key and a count.
 */
import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import type { StyleProp, TextStyle, ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useNow } from '@/kit/useNow'
import { chaseCacheAtom, loadChaseCache } from '@/state/chase-cache'
import { chaseHeadline } from '@/utils/chase/compute'
import { chaseCacheKey, getChaseSummary } from '@/utils/chase/tracking'
import { ItemTag } from '@/views/ItemTag'
import type { RecordItem } from './record-item'

interface Props {
  item: RecordItem
  /**
   * Giving one also turns off the tag's theme.
   */
  style?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
}

/** How far a tracked series is out. */
export function ChaseBadge({ item, style, textStyle }: Props) {
  const t = useText()
  const now = useNow()
  const entry = useAtomValue(chaseCacheAtom)[chaseCacheKey(item)]
  // Once for each mount; void drops the result, since React would take a returned value for a
  // cleanup function.
  useEffect(() => void loadChaseCache(), [])
  const summary = getChaseSummary(item, entry, now)
  if (!summary) return null
  const { key, count } = chaseHeadline(summary)
  return <ItemTag title={t(key, { count })} theme={!style} style={style} contentStyle={textStyle} />
}
