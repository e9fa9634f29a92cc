import type { Translate } from '@/i18n/i18n'

/** How many people, or teams, a credit names. */
export function countText(t: Translate, count: number, team: boolean): string {
  const one = team ? 'entry_team' : 'entry_person'
  return t(count === 1 ? one : team ? 'entry_teams' : 'entry_people', { count })
}
