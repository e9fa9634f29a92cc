import { useMemo } from 'react'
import { useText } from '@/i18n/i18n'

/** The choices of a wheel, from one episode on. */
export function useCounts(most: number) {
  const t = useText()
  return useMemo(
    () =>
      Array.from({ length: most }, (_, i) => ({
        value: i + 1,
        label: `${i + 1} ${t('chase_day_count_suffix')}`,
      })),
    [most, t],
  )
}
