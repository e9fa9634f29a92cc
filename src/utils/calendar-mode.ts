/**
 * Settles which content mode applies: the stored one first, then "title" for the older flag, else
 * "cover".
 */
export type CalendarContentMode = 'cover' | 'covers' | 'title'

interface CalendarContentSettings {
  calendarContentMode?: CalendarContentMode
  /** What older versions stored in its place. */
  calendarTitleMode?: boolean
}

export const getCalendarContentMode = ({
  calendarContentMode,
  calendarTitleMode,
}: CalendarContentSettings): CalendarContentMode =>
  calendarContentMode ?? (calendarTitleMode ? 'title' : 'cover')
