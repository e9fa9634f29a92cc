import { useEffect, useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { onForegroundChange } from '@/platform/app-state'
import { keepAwake } from '@/platform/keep-awake'
import { showMsg } from '@/utils/toast'
import { drawPoster, type PosterOrder } from './draw-poster'
import { getCalendarWeekAiErrorText } from './error-text'
import type { Shown } from './PosterPreview'

interface PosterRun {
  /** Set from the press on, whatever must be answered first. */
  busy: boolean
  /** Since when the service is at work. */
  startedAt?: number
}

const IDLE: PosterRun = { busy: false }

/** One poster at a time; whoever leaves the screen gives up the wait for it. */
export function usePosterRun(
  show: (shown: Shown) => void,
  onDrawn: (drawn: { uri: string; order: PosterOrder; result: ResultOf }) => void,
) {
  const t = useText()
  const [run, setRun] = useState(IDLE)
  const current = useRef<AbortController>(undefined)
  useEffect(() => () => current.current?.abort(), [])

  const draw = async (order: PosterOrder): Promise<void> => {
    const startedAt = Date.now()
    setRun({ busy: true, startedAt })
    show({ kind: 'loading', startedAt })
    let wasAway = false
    const stopWatching = onForegroundChange((active) => {
      wasAway ||= !active
    })
    const letSleep = keepAwake()
    try {
      const { result, kept } = await drawPoster(order)
      if (!kept) showMsg(t('save_failed'))
      onDrawn({ uri: result.uri, order, result })
    } catch (error) {
      const stopped = order.signal.aborted
      if (!stopped) console.warn('[poster]:', error)
      const text = stopped ? t('share_calendar_ai_cancelled') : getCalendarWeekAiErrorText(error, t)
      // The system may end the requests of an app that nobody sees.
      const hint = wasAway && !stopped ? `\n${t('share_calendar_ai_generating_desc')}` : ''
      show({ kind: 'error', text: text + hint })
    } finally {
      letSleep()
      stopWatching()
    }
  }

  return {
    ...run,
    /** `prepare` gives what to draw, or nothing when the user must do something first. */
    async start(prepare: (signal: AbortSignal) => Promise<PosterOrder | null>): Promise<void> {
      if (current.current) return
      const controller = new AbortController()
      current.current = controller
      setRun({ busy: true })
      try {
        const order = await prepare(controller.signal)
        if (order) await draw(order)
      } finally {
        current.current = undefined
        setRun(IDLE)
      }
    },
    stop: () => current.current?.abort(),
  }
}

type ResultOf = Awaited<ReturnType<typeof drawPoster>>['result']
