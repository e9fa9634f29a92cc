import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { onForegroundChange } from '@/platform/app-state'
import { keepAwake } from '@/platform/keep-awake'
import type { DrawnPoster } from '@/services/image-service/posters'
import { showMsg } from '@/utils/toast'
import { drawPoster, type PosterOrder } from './draw-poster'
import { getImageServiceErrorText } from './error-text'
import type { Shown } from './PosterPreview'

interface PosterRun {
  startedAt: number
  /** The card as it was when the user asked. */
  board: ReactNode
}

/** One poster at a time; whoever leaves the screen gives up the wait for it. */
export function usePosterRun(show: (shown: Shown) => void, onDrawn: (result: DrawnPoster) => void) {
  const t = useText()
  const [run, setRun] = useState<PosterRun | null>(null)
  /** Set from the press on, whatever must be answered first. */
  const current = useRef<AbortController>(undefined)
  useEffect(() => () => current.current?.abort(), [])

  const end = () => {
    current.current = undefined
    setRun(null)
  }

  const draw = async (order: PosterOrder, signal: AbortSignal): Promise<void> => {
    let wasAway = false
    const stopWatching = onForegroundChange((active) => {
      wasAway ||= !active
    })
    const letSleep = keepAwake()
    try {
      const { result, kept } = await drawPoster(order, signal)
      if (!kept) showMsg(t('save_failed'))
      onDrawn(result)
    } catch (error) {
      if (signal.aborted) return
      console.warn('[poster]:', error)
      // The system may end the requests of an app that nobody sees.
      const hint = wasAway ? `\n${t('share_calendar_ai_generating_desc')}` : ''
      show({ kind: 'error', text: getImageServiceErrorText(error, t) + hint })
    } finally {
      letSleep()
      stopWatching()
    }
  }

  return {
    /** What the service is at work on. */
    run,
    /** `prepare` gives what to draw, or nothing when the user must do something first. */
    async start(board: ReactNode, prepare: () => Promise<PosterOrder | null>): Promise<void> {
      if (current.current) return
      const controller = new AbortController()
      current.current = controller
      try {
        const order = await prepare()
        if (!order || controller.signal.aborted) return
        const startedAt = Date.now()
        setRun({ startedAt, board })
        show({ kind: 'loading', startedAt })
        await draw(order, controller.signal)
      } finally {
        if (current.current === controller) end()
      }
    },
    /** At once, whatever is being done; a poster that has been answered already still comes. */
    stop() {
      current.current?.abort()
      end()
      show({ kind: 'error', text: t('share_calendar_ai_cancelled') })
    },
  }
}
