/*
 * Measures two costs of playing a film: keeping the place again and again, against plain writes to
 * the key-value store, and the longest hold-up of the page in a minute of play. For the second,
 * the film view reports its seconds to a place keeper while a listener counts changes to the
 * tables. That run throws, instead of giving a figure, if the film stood still or the record was
 * written.
 */
import { Asset } from 'expo-asset'
import type { Database } from '@/db/database'
import { keepPlay } from '@/db/play-place'
import { TABLE_NAMES } from '@/db/schema'
import { FilmView } from '@/pages/player/FilmView'
import { PlaceKeeper } from '@/pages/player/place-keeper'
import { kvStore } from '@/platform/kv-store'
import type { PlayBase } from '@/state/played'
import { sleep } from '@/utils/timing'
import film from '../../outside/drive/films/episode.webm'
import { workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, onStage, until } from './stage'

const VIDEO = { driveId: '9100001', fileId: 'e0a1b2c3d4e5f60718293a4b' }
const START = 600
const BASE: PlayBase = { ...VIDEO, play: { ...VIDEO, cursor: String(START) } }
const PLACES = 100

/**
 * The writes wait for one another, so the figure is the sum of 100. Both sides of the ratio go
 * through here and so have the same count.
 */
const each = (work: (second: number) => Promise<void>): Promise<number> =>
  duration(async () => {
    for (let second = 0; second < PLACES; second += 1) await work(second)
  })

const keepPlaces = () =>
  each((second) => keepPlay(workId(1), { ...VIDEO, cursor: String(second) }, BASE))

const bareWrites = () => each((second) => kvStore.set('bench-place', String(second)))

const MINUTE_MS = 60_000

/** Plays as the player's screen does. A write to the record would start a sync. */
async function playAMinute(database: Database): Promise<number> {
  const id = workId(2)
  // Done before the listener below is added, so this write is not taken for one that playing
  // caused.
  await database.write((writer) => writer.update('user_items', id, { tickets: BASE }))
  const keeper = new PlaceKeeper(database, id, VIDEO)
  let reached = 0
  const screen = (
    <FilmView
      address={Asset.fromModule(film).uri}
      subtitles={[]}
      cursor={START}
      onPlaying={(seconds) => {
        reached = seconds
        keeper.note(seconds)
      }}
      onPause={() => {}}
      onFail={(message) => console.error('[bench film]:', message)}
    />
  )
  const isShown = () => inSight('video') !== null
  return onStage(database, screen, isShown, async () => {
    // Loading the film and jumping to 600 seconds are over before the minute is measured.
    await until(() => reached > START)
    let writes = 0
    const stop = database.onChange(TABLE_NAMES, () => {
      writes += 1
    })
    const longest = await longestTask(() => sleep(MINUTE_MS))
    stop()
    // A minute at normal speed from 600 gets to about 660, so 650 leaves some ten seconds for
    // stalls.
    if (reached < START + 50) throw new Error('the film has not played')
    if (writes > 0) throw new Error('playing has changed the record')
    return longest
  })
}

/**
 * The second has one run, as a run takes at least a minute.
 */
export const PLAYER_MEASUREMENTS: Measurement[] = [
  { name: 'Player: 100 places kept', run: keepPlaces, bare: bareWrites, most: 2 },
  { name: 'Player: longest task in a minute', run: playAMinute, most: 50, runs: 1 },
]
