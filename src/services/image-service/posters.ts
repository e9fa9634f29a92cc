import { readObject } from '@/db/columns'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { lastPart } from '@/utils/text'
import { Turns } from '@/utils/turns'

/** A poster that a service has drawn. */
export interface DrawnPoster {
  /** The path of its file. */
  uri: string
  /** Of what it was made from. */
  fingerprint: string
  styleId: string
  /** Milliseconds. */
  createdAt: number
}

export interface PostersState {
  /** Empty when none was ever chosen. */
  styleId: string
  customStylePrompt: string
  customPrompt: string
  /** The chosen one; weeks and months have none. */
  result: DrawnPoster | null
  /** The newest first. */
  results: DrawnPoster[]
}

/** What posters are kept for: all weeks, all months, or one thing. */
export type PosterScope =
  { kind: 'week' | 'month' } | { kind: 'feed' | 'user-item' | 'shared-list'; id: string }

const PREFIXES = {
  week: 'calendar-week-ai-week-v1',
  month: 'calendar-week-ai-month-v1',
  feed: 'share-ai-feed-v1',
  'user-item': 'share-ai-user-item-v1',
  'shared-list': 'share-ai-shared-list-v1',
}

export const POSTER_FOLDER = `${files.documents}calendar-week-ai/`
/** Lists of posters show these copies; the system may clear them away. */
export const SMALL_POSTER_FOLDER = `${files.cache}posters/`

const keyOf = (uid: string, scope: PosterScope): string =>
  [PREFIXES[scope.kind], uid || 'anonymous', ...('id' in scope ? [scope.id] : [])].join(':')

/** Names the scope in the names of its files. */
export const scopeIdOf = (scope: PosterScope): string =>
  'id' in scope ? `${scope.kind}-${scope.id}` : scope.kind

export const createEmptyPostersState = (): PostersState => ({
  styleId: '',
  customStylePrompt: '',
  customPrompt: '',
  result: null,
  results: [],
})

/** The system may move the app's folders, so records hold names only. */
const moved = (result: DrawnPoster | null, folder: string) =>
  result?.uri ? { ...result, uri: folder + lastPart(result.uri) } : null

async function readPostersState(key: string): Promise<PostersState> {
  const stored = await kvStore.get(key)
  if (stored === null) return createEmptyPostersState()
  const state = { ...createEmptyPostersState(), ...readObject<PostersState>(stored) }
  const there = new Set((await files.list(POSTER_FOLDER)).map(({ name }) => name))
  const hydrate = (result: DrawnPoster | null) =>
    there.has(lastPart(result?.uri)) ? moved(result, POSTER_FOLDER) : null
  const result = hydrate(state.result)
  const all = Array.isArray(state.results) ? state.results : []
  const results = all.map(hydrate).filter((each) => each !== null)
  // Older versions kept the chosen one alone.
  return { ...state, result, results: results.length === 0 && result ? [result] : results }
}

const writePostersState = (key: string, state: PostersState): Promise<void> => {
  const dehydrate = (result: DrawnPoster | null) => moved(result, '')
  const results = state.results.map(dehydrate).filter((result) => result !== null)
  return kvStore.set(key, JSON.stringify({ ...state, result: dehydrate(state.result), results }))
}

/** Only things keep a choice: the next week or month is another one. */
export const chosenIn = (scope: PosterScope, result: DrawnPoster | null) =>
  'id' in scope ? result : null

export const withPoster = (
  state: PostersState,
  scope: PosterScope,
  result: DrawnPoster,
): PostersState => ({
  ...state,
  result: chosenIn(scope, result),
  results: [result, ...state.results.filter(({ uri }) => uri !== result.uri)],
})

export function withoutPoster(state: PostersState, scope: PosterScope, uri: string): PostersState {
  const results = state.results.filter((result) => result.uri !== uri)
  const kept = state.result?.uri === uri ? (results[0] ?? null) : state.result
  return { ...state, results, result: chosenIn(scope, kept) }
}

type Change = (state: PostersState) => PostersState

const turns = new Turns()
/** What could not be written: a poster is paid for, so the next change brings it along. */
const owed = new Map<string, Change[]>()

const readWithOwed = async (key: string): Promise<PostersState> =>
  (owed.get(key) ?? []).reduce((state, change) => change(state), await readPostersState(key))

export const getPostersState = (uid: string, scope: PosterScope): Promise<PostersState> =>
  turns.take(() => readWithOwed(keyOf(uid, scope)))

/** Changes what is stored at this moment, whoever has written it. */
export const changePostersState = (
  uid: string,
  scope: PosterScope,
  change: Change,
): Promise<void> =>
  turns.take(async () => {
    const key = keyOf(uid, scope)
    try {
      await writePostersState(key, change(await readWithOwed(key)))
      owed.delete(key)
    } catch (error) {
      owed.set(key, [...(owed.get(key) ?? []), change])
      throw error
    }
  })
