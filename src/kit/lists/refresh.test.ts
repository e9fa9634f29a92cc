/*
 * Plays short step names as events through nextLoads, beginning at noLoads, and checks which loads
 * the owner is asked for and what footOf makes of the last state. The end of a load is just
 * another step here, so no promise, timer or component takes part.
 */
import { describe, expect, it } from 'vitest'
import {
  footOf,
  isNearEnd,
  type ListEvent,
  type ListPart,
  type Loads,
  nextLoads,
  noLoads,
  type RefreshState,
} from './refresh'

/**
 * "failed" is a load whose promise rejected, "Failure" a state the owner reports; nextLoads treats
 * them differently.
 */
type Step = RefreshState | 'pull' | 'end' | 'retry' | 'done' | 'failed'

function eventOf(step: Step, loads: Loads): ListEvent {
  if (step === 'pull' || step === 'end' || step === 'retry') return { type: step }
  if (step === 'done' || step === 'failed') {
    if (!loads.running) throw new Error('nothing runs that could end')
    // nextLoads compares loads by identity, so the event must carry the very object that runs now.
    return { type: 'done', load: loads.running, failed: step === 'failed' }
  }
  return { type: 'state', state: step }
}

/** Goes through the steps and notes which loads the owner is asked for. */
function play(...steps: Step[]) {
  const asked: ListPart[] = []
  const last = steps.reduce<Loads>((loads, step) => {
    const next = nextLoads(loads, eventOf(step, loads))
    // Compares objects, not parts: a second Refreshing keeps the running object and adds nothing,
    // while a header load begun after another has ended counts again.
    if (next.running && next.running !== loads.running) asked.push(next.running.part)
    return next
  }, noLoads)
  return { asked, last }
}

describe('asks the owner', () => {
  it.each<[string, Step[], ListPart[]]>([
    ['once when the owner turns to Refreshing', ['Refreshing', 'Refreshing'], ['header']],
    ['not again while a pull runs', ['pull', 'Refreshing', 'pull', 'end'], ['header']],
    [
      'again after the owner ended the load',
      ['Refreshing', 'Idle', 'Refreshing'],
      ['header', 'header'],
    ],
    ['for a page at the end', ['CanLoadMore', 'end', 'end', 'pull'], ['footer']],
    ['for a page of an idle list', ['Idle', 'end'], ['footer']],
    ['for one page after the other', ['end', 'CanLoadMore', 'end'], ['footer', 'footer']],
    ['for no page when there are no more', ['NoMoreData', 'end'], []],
    ['for no page while the owner loads', ['Refreshing', 'done', 'end'], ['header']],
    ['to refresh when there are no more pages', ['NoMoreData', 'pull'], ['header']],
    ['for the failed page again', ['end', 'Failure', 'retry'], ['footer', 'footer']],
    ['for the failed refresh again', ['pull', 'failed', 'retry'], ['header', 'header']],
    [
      'when its promise is done though the state stays',
      ['CanLoadMore', 'pull', 'done', 'pull'],
      ['header', 'header'],
    ],
  ])('%s', (_name, steps, asked) => {
    expect(play(...steps).asked).toEqual(asked)
  })
})

it('leaves a load alone when the promise of an earlier one ends', () => {
  const first = play('end').last
  // Idle ends the footer load and the pull begins a header load, so the "done" below names a load
  // that no longer runs.
  const second = nextLoads(nextLoads(first, eventOf('Idle', first)), { type: 'pull' })
  const { running } = first
  if (!running) throw new Error('the first load did not run')
  expect(nextLoads(second, { type: 'done', load: running, failed: false })).toBe(second)
})

// Failure with a retry shows "loading" because noLoads names the footer as its latest part;
// Failure with a pull shows nothing while the header loads.
it.each<[Step[], string | null]>([
  [['Idle'], null],
  [['Idle', 'end'], 'loading'],
  [['CanLoadMore'], 'loading'],
  [['Refreshing'], 'loading'],
  [['NoMoreData'], 'end'],
  [['NoMoreData', 'pull'], 'end'],
  [['Failure'], 'retry'],
  [['Failure', 'retry'], 'loading'],
  [['Failure', 'pull'], null],
  [['CanLoadMore', 'end', 'failed'], 'retry'],
  [['NoMoreData', 'pull', 'failed', 'retry', 'done'], 'end'],
])('after %j the foot shows %j', (steps, foot) => {
  expect(footOf(play(...steps).last)).toBe(foot)
})

// The limit is 0.3 of the visible height: of 1300 points 300 are left, which is near, of 1301 one
// too many. Content shorter than the view leaves less than zero and is near, too.
it.each([
  [0, 1000, 1300, true],
  [0, 1000, 1301, false],
  [700, 1000, 2000, true],
  [0, 1000, 400, true],
])('at %d with %d of %d points in view the end is near: %j', (offset, visible, content, near) => {
  expect(isNearEnd(offset, visible, content)).toBe(near)
})
