import { CALENDAR_URL } from '@/constants/settings'

/** Where calendar apps find what the user has finished. Whoever knows the user name can read it. */
export function calendarAddress(username: string): string {
  const bytes = new TextEncoder().encode(username)
  return `${CALENDAR_URL}?id=${encodeURIComponent(btoa(String.fromCharCode(...bytes)))}`
}
