/** What the page shows: a year, or a month of it. Months count from 1. */
export interface Period {
  year: number
  month: number
}

export const periodOf = (day: Date): Period => ({
  year: day.getFullYear(),
  month: day.getMonth() + 1,
})

/** A month that is still to come gives way to the present one. */
export function notAfter({ year, month }: Period, now: Period): Period {
  return { year, month: year === now.year ? Math.min(month, now.month) : month }
}

/** The month with which one goes on from a year. */
export const monthOfYear = (year: number, now: Period): Period => ({
  year,
  month: year === now.year ? now.month : 12,
})
