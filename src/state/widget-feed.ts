const DELAY_MS = 1000

let send: (() => void) | undefined
let timer: ReturnType<typeof setTimeout> | undefined

/** The cells of the statistics tell the home-screen widgets through this, once after a burst. */
export function scheduleWidgets(): void {
  clearTimeout(timer)
  if (send) timer = setTimeout(send, DELAY_MS)
}

export function onWidgetsDue(listener: () => void): void {
  send = listener
}

let refreshCalendar: (() => void) | null = null

/** The calendar widget hears through this that the calendar shows other item types. */
export function registerCalendarWidgetRefresh(refresh: (() => void) | null): void {
  refreshCalendar = refresh
}

export const notifyCalendarWidgetFilterChanged = (): void => refreshCalendar?.()
