import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import type { ImportState } from '@/importers/engine'
import { Text } from '@/kit/Text'
import { useTimeAgo } from '@/kit/TimeAgo'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { useAwakeWhile } from './useImportState'

interface Props {
  state: ImportState
  /** What the engine does, or why it failed; empty for nothing. */
  status: string
  /** How far it is, while that can be told. */
  bar?: { current: number; total: number }
  /** What the last run brought. */
  result: string
  lastSyncAt?: string
}

/** The seconds until then, drawn anew with each. */
function useSecondsUntil(time = 0): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!time) return
    setNow(Date.now())
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [time])
  return Math.max(0, Math.ceil((time - now) / 1000))
}

/** The share that is done, from 0 to 1; null when there is nothing to count. */
const getSyncProgressRatio = (current: number, total: number): number | null =>
  total > 0 ? clamp(current / total, 0, 1) : null

/** Shows a run while it goes on, and afterwards how it went. */
export function ImportProgress({ state, status, bar, result, lastSyncAt }: Props) {
  const styles = useStyles()
  const t = useText()
  const { running, resumesAt } = state
  const seconds = useSecondsUntil(resumesAt)
  const lastSync = useTimeAgo(lastSyncAt)
  useAwakeWhile(running)
  const ratio = running && bar ? getSyncProgressRatio(bar.current, bar.total) : null
  return (
    <View style={styles.progress} testID="import-progress">
      {status !== '' && (
        <Text style={[styles.line, running && styles.running]} testID="import-status">
          {status}
        </Text>
      )}
      {ratio !== null && (
        <View
          style={styles.track}
          accessibilityRole="progressbar"
          accessibilityLabel={status}
          aria-valuenow={ratio * 100}
        >
          <View style={[styles.fill, { width: `${Math.round(ratio * 100)}%` }]} />
        </View>
      )}
      {running && resumesAt !== undefined && (
        <Text style={styles.line} testID="import-pause">
          {t('import_pause', { seconds })}
        </Text>
      )}
      {!running && result !== '' && (
        <Text style={styles.line} testID="import-result">
          {result}
        </Text>
      )}
      <Text style={styles.line} testID="import-last">
        {lastSyncAt ? t('weread_last_sync', { time: lastSync }) : t('weread_never_synced')}
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  progress: { gap: 8, paddingHorizontal: 16 },
  line: { ...fonts.subtitle, color: colors.quietText, fontVariant: ['tabular-nums'] },
  running: { color: colors.brandText },
  track: { height: 4, borderRadius: 2, overflow: 'hidden', backgroundColor: colors.border },
  fill: { height: '100%', borderRadius: 2, backgroundColor: colors.brand },
}))
