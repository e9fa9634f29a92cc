import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { AccessibilityActionEvent, View } from 'react-native'
import { onDomEvent } from '@/platform/dom-events'

const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }]

interface SliderOptions {
  /** Where its keys are pressed. */
  area: RefObject<View | null>
  /** How many steps a key moves it. */
  keys?: Record<string, number>
  /** Whether a key is meant for it; without a modifier key by default. */
  takes?: (event: KeyboardEvent) => boolean
  /** What one swipe of a screen reader moves; 1 by default. */
  swipe?: number
  moveBy: (steps: number) => void
  label: string
  min?: number
  max: number
  value: number
  /** What a screen reader says in the place of the value. */
  text?: string
}

const isPlain = ({ altKey, ctrlKey, metaKey }: KeyboardEvent) => !altKey && !ctrlKey && !metaKey

/** For what a finger moves: lets keys and screen readers move it in steps. Answers the view's props. */
export function useSlider({
  area,
  keys = {},
  takes = isPlain,
  swipe = 1,
  moveBy,
  label,
  min = 0,
  max,
  value,
  text,
}: SliderOptions) {
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    const steps = keys[event.key]
    if (steps === undefined || !takes(event)) return
    event.preventDefault()
    moveBy(steps)
  })
  useEffect(() => onDomEvent(area.current, 'keydown', (event) => takeKey(event)), [area])

  return {
    tabIndex: 0,
    accessible: true,
    role: 'slider',
    accessibilityLabel: label,
    'aria-valuemin': min,
    'aria-valuemax': max,
    'aria-valuenow': value,
    'aria-valuetext': text,
    accessibilityActions: ACTIONS,
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      moveBy(nativeEvent.actionName === 'increment' ? swipe : -swipe),
  } as const
}
