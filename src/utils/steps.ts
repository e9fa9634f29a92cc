/** What a step covers: its number, or "4~7" when it goes on from step 3 to step 7 at once. */
export function getStepInfo(steps: readonly { step?: number }[], index: number): string {
  const step = steps[index]?.step ?? 0
  const first = (steps[index - 1]?.step ?? 0) + 1
  return step > 1 && step !== first ? `${first}~${step}` : String(step)
}
