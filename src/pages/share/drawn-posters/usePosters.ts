import { useEffect, useRef, useState } from 'react'
import {
  changePostersState,
  chosenIn,
  createEmptyPostersState,
  type DrawnPoster,
  getPostersState,
  type PosterScope,
  type PostersState,
  scopeIdOf,
  withoutPoster,
  withPoster,
} from '@/services/image-service/posters'
import { DEFAULT_POSTER_STYLE_ID } from './prompts/styles'

type Choices = Pick<PostersState, 'styleId' | 'customStylePrompt' | 'customPrompt'>

interface WaitingChoices {
  choices: Partial<Choices>
  save: () => void
  timer: ReturnType<typeof setTimeout>
}

/** Typing writes when it pauses. */
const QUIET_MS = 250

const warn = (error: unknown): void => console.warn('[posters]:', error)

/** With a choice where none is stored. */
function complete(stored: PostersState, scope: PosterScope): PostersState {
  const [first = null] = stored.results
  const styles = [stored.styleId, stored.result?.styleId, first?.styleId]
  return {
    ...stored,
    result: chosenIn(scope, stored.result ?? first),
    styleId: styles.find(Boolean) ?? DEFAULT_POSTER_STYLE_ID,
  }
}

/** The posters of a scope and the choices for the next one. */
export function usePosters(uid: string, scope: PosterScope) {
  const key = `${uid}:${scopeIdOf(scope)}`
  const [known, setKnown] = useState<{ key: string; state: PostersState }>()
  const waiting = useRef<WaitingChoices>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key names user and scope.
  useEffect(() => {
    let wanted = true
    const show = (state: PostersState) => {
      if (wanted) setKnown({ key, state: complete(state, scope) })
    }
    getPostersState(uid, scope).then(show, (error: unknown) => {
      warn(error)
      show(createEmptyPostersState())
    })
    return () => {
      wanted = false
      waiting.current?.save()
    }
  }, [key])

  const state = known?.key === key ? known.state : null
  const update = (change: (state: PostersState) => PostersState) =>
    setKnown((now) => (now?.key === key ? { key, state: change(now.state) } : now))

  return {
    /** Null until they are read. */
    state,
    choose(next: Partial<Choices>) {
      update((now) => ({ ...now, ...next }))
      clearTimeout(waiting.current?.timer)
      const choices = { ...waiting.current?.choices, ...next }
      const save = () => {
        clearTimeout(waiting.current?.timer)
        waiting.current = undefined
        changePostersState(uid, scope, (now) => ({ ...now, ...choices })).catch(warn)
      }
      waiting.current = { choices, save, timer: setTimeout(save, QUIET_MS) }
    },
    /** It becomes the chosen one. An arrow function stays the same while others change the state. */
    pick: (result: DrawnPoster) => {
      update((now) => ({ ...now, result }))
      if (!('id' in scope)) return
      changePostersState(uid, scope, (now) => ({ ...now, result })).catch(warn)
    },
    /** Of weeks and months, which keep no choice. */
    unpick: () => update((now) => ({ ...now, result: null })),
    /** Shows a poster that has been stored already; it becomes the chosen one. */
    add: (result: DrawnPoster) => update((now) => ({ ...withPoster(now, scope, result), result })),
    /** An entry that stays in the record is dropped with its file. */
    async remove(from: PosterScope, uri: string) {
      if (scopeIdOf(from) === scopeIdOf(scope)) update((now) => withoutPoster(now, scope, uri))
      await changePostersState(uid, from, (now) => withoutPoster(now, from, uri)).catch(warn)
    },
  }
}
