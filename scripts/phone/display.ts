export type Members = Record<PropertyKey, unknown>

/** React's side of a view. */
export interface Fiber {
  memoizedProps?: Members
  return: Fiber | null
}

interface View {
  view: string
  props: Members
  children: ViewNode[]
  fiber: Fiber
}

/** A list with members: the app's code wants lists or its own objects, and no others can be made here. */
type ViewNode = View & never[]

const nodeOf = (view: View): ViewNode => Object.assign([], view)

type SendEvent = (fiber: Fiber, name: string, event: object) => void

/** Everything fills it. */
export const WINDOW = { x: 0, y: 0, width: 393, height: 852, scale: 1, fontScale: 1 }

const INSETS = { top: 24, bottom: 16, left: 0, right: 0 }

/** What views hear by themselves once they are there. */
function firstEvent({ view, props }: View): [name: string, event: object] | null {
  if (view === 'RNCSafeAreaProvider') return ['topInsetsChange', { insets: INSETS, frame: WINDOW }]
  if (view.endsWith('ExpoImage')) return ['topLoad', { source: { width: 300, height: 300 } }]
  return props.onLayout ? ['topLayout', { layout: WINDOW }] : null
}

/** What React Native draws, and what is done to it. */
export class Display {
  drawnAt = 0
  private views: ViewNode[] = []
  private readonly greeted = new WeakSet<Fiber>()
  private sendEvent: SendEvent = () => {};

  *within(views = this.views): Generator<ViewNode> {
    for (const view of views) {
      yield view
      yield* this.within(view.children)
    }
  }

  /** With the id that tests know; the one on top. */
  find = (testID: string): ViewNode | undefined =>
    [...this.within()].findLast(({ props }) => props.testID === testID)

  has = (text: string): boolean => [...this.within()].some(({ props }) => props.text === text)

  send({ fiber }: View, name: string, event: object = {}): void {
    this.sendEvent(fiber, name, event)
  }

  private greet(view: ViewNode): void {
    const event = firstEvent(view)
    if (!event || this.greeted.has(view.fiber)) return
    this.greeted.add(view.fiber)
    setTimeout(() => this.send(view, ...event))
  }

  /** How React Native tells the native side what to draw. */
  readonly manager: Members = {
    registerEventHandler: (send: SendEvent) => {
      this.sendEvent = send
    },
    createNode: (_tag: number, view: string, _root: number, props: Members | null, fiber: Fiber) =>
      nodeOf({ view, props: props ?? {}, children: [], fiber }),
    cloneNodeWithNewChildren: (node: ViewNode) => nodeOf({ ...node, children: [] }),
    cloneNodeWithNewProps: (node: ViewNode, props: Members) =>
      nodeOf({ ...node, props: { ...node.props, ...props } }),
    cloneNodeWithNewChildrenAndProps: (node: ViewNode, props: Members) =>
      nodeOf({ ...node, props: { ...node.props, ...props }, children: [] }),
    findShadowNodeByTag_DEPRECATED: () => [],
    createChildSet: () => [],
    appendChild: (parent: ViewNode, child: ViewNode) => void parent.children.push(child),
    appendChildToSet: (views: ViewNode[], child: ViewNode) => void views.push(child),
    completeRoot: (_tag: number, views: ViewNode[]) => {
      this.views = views
      this.drawnAt = Date.now()
      for (const view of this.within()) this.greet(view)
    },
  }
}
