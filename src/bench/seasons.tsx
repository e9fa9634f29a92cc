/*
 * Measures what a long season adds to opening a record page, by opening the same page with 1000
 * episodes and with none. The work is first made a series and its catalogue answer put in the
 * key-value store; then the screen is staged within a route that names the work. The ratio of the
 * two opening times is the figure that is limited.
 */
import { NavigationRouteContext } from '@react-navigation/native'
import type { Database } from '@/db/database'
import { UserItemScreen } from '@/pages/user-item/UserItemScreen'
import { kvStore } from '@/platform/kv-store'
import type { CatalogueDetail } from '@/types/search'
import { movieDateKey } from '@/works/film-dates'
import { workId } from './fixture'
import type { Measurement } from './measure'
import { onStage } from './stage'

const SERIES = { did: '70', origin: 'tmdb', tickets: { mediaType: 'tv' } } as const
const ID = workId(1)
const ROUTE = { key: 'bench-series', name: 'UserItem', params: { item: ID } }

/**
 * With 0 episodes both lists are empty, so the bare page has no season to draw.
 */
const season = (episodes: number): CatalogueDetail => ({
  desc: '每周一次，邮差翻过雪线，把信送到地图上没有的镇子。',
  seasons: episodes > 0 ? [{ id: 1, name: '第 1 季', season_number: 1 }] : [],
  seasonInfo: Array.from({ length: episodes }, (_, i) => ({
    id: i + 1,
    name: `第 ${i + 1} 集`,
    episode_number: i + 1,
    season_number: 1,
    runtime: 25,
    image: '',
  })),
})

const find = (id: string) => document.querySelector(`[data-testid="${id}"]`)

/** Opens the page of a work whose catalogue has been asked before; without episodes it has no seasons. */
async function openPage(database: Database, episodes: number): Promise<number> {
  await database.write((writer) => writer.update('user_items', ID, SERIES))
  // The key is made from the same fields that were just written to the work. Should the two
  // differ, the page would not find this answer.
  await kvStore.set(`movie-detail-${movieDateKey(SERIES)}`, JSON.stringify(season(episodes)))
  // With episodes, the first card must be there; without, the placeholder must be gone. The second
  // also holds before anything is drawn, which is why the condition below asks for the timeline as
  // well.
  const isSettled = () =>
    episodes > 0 ? find('episode-card') !== null : find('seasons-to-come') === null
  return onStage(
    database,
    <NavigationRouteContext value={ROUTE}>
      <UserItemScreen />
    </NavigationRouteContext>,
    () => find('timeline-stime') !== null && isSettled(),
    (openingMs) => openingMs,
  )
}

export const SEASON_MEASUREMENTS: Measurement[] = [
  {
    name: 'Record page: a season of 1,000 episodes',
    run: (database) => openPage(database, 1000),
    bare: (database) => openPage(database, 0),
    most: 1.3,
  },
]
