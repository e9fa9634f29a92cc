export interface EditorBridgeRequest {
  messageId: string
  method: string
  args: readonly unknown[]
}

type EditorBridgeEvent =
  | { type: 'response'; messageId: string; payload: unknown }
  | { type: 'ready' }
  | { type: 'format'; payload: unknown }
  | { type: 'transaction'; payload?: { undo?: boolean; redo?: boolean } }
  /** The HTML of the page, soon after each change. */
  | { type: 'content'; payload: string }
  /** Whether one writes in the page. */
  | { type: 'focus'; payload: boolean }

export interface EditorContent {
  /** HTML */
  content: string
  plainContent: string
}

const QUESTIONS = [
  'blur',
  'focus',
  'getLength',
  'getText',
  'getBounds',
  'getSelection',
  'getLeaf',
  'getLine',
  'getLines',
  'getFormat',
] as const

type Listener = (event: EditorBridgeEvent) => void

export interface EditorHandle extends Record<(typeof QUESTIONS)[number], () => Promise<unknown>> {
  getContent(): Promise<EditorContent>
  /** What `getContent` answers while this HTML is in the page, unchanged. */
  readContent(html: string): Promise<EditorContent>
  /** Asks the page to run one of its methods. */
  trigger(method: string, ...args: unknown[]): Promise<unknown>
  /** Tells of "format", "transaction", "content" and "focus"; answers the listener's id. */
  addListener(listener: Listener): number
  removeListener(id: number): void
}

const editors: EditorHandle[] = []

/** The editor on the screen, over others that may lie below; empty while there is none. */
export const EditorProxy = {
  get current(): EditorHandle | null {
    return editors.at(-1) ?? null
  },
}

/** The ref of each editor: the one below is on the screen again once this one has gone. */
export function showEditor(editor: EditorHandle | null): () => void {
  if (editor) editors.push(editor)
  return () => {
    if (editor) editors.splice(editors.indexOf(editor), 1)
  }
}

const ANSWER_MS = 10_000
const RETRY_MS = 500

interface Pending {
  resolve: (payload: unknown) => void
  reject: (error: unknown) => void
  answerTimer: ReturnType<typeof setTimeout>
  retryTimer?: ReturnType<typeof setTimeout>
}

interface BridgeOptions {
  /** Hands a text to the page; false while the page can take none. */
  post: (text: string) => boolean
  onReady: () => void
}

function contentOf(payload: unknown): EditorContent {
  const { content, plainContent } = (payload ?? {}) as Partial<EditorContent>
  if (typeof content !== 'string' || typeof plainContent !== 'string') {
    throw new Error('the editor has no answer')
  }
  return { content, plainContent }
}

/** Requests and answers over the text channel to the editor's page. */
export function createBridge({ post, onReady }: BridgeOptions) {
  const pending = new Map<string, Pending>()
  const listeners = new Map<number, Listener>()
  let nextListener = 0

  function take(messageId: string): Pending | undefined {
    const request = pending.get(messageId)
    clearTimeout(request?.answerTimer)
    clearTimeout(request?.retryTimer)
    pending.delete(messageId)
    return request
  }

  function send(messageId: string, text: string): void {
    const request = pending.get(messageId)
    if (!request) return
    try {
      if (!post(text)) request.retryTimer = setTimeout(() => send(messageId, text), RETRY_MS)
    } catch (error) {
      console.error('Failed to send message to WebView:', error)
      take(messageId)?.reject(error)
    }
  }

  const trigger = (method: string, ...args: unknown[]): Promise<unknown> =>
    new Promise((resolve, reject) => {
      if (!method || typeof method !== 'string') throw new Error('Invalid method name')
      const messageId = Math.random().toString(36).slice(2, 11)
      const request: EditorBridgeRequest = { messageId, method, args }
      const text = JSON.stringify(request)
      const answerTimer = setTimeout(
        () => take(messageId)?.reject(new Error('Message timeout')),
        ANSWER_MS,
      )
      pending.set(messageId, { resolve, reject, answerTimer })
      send(messageId, text)
    })

  const ask = (method: string) => () => trigger(method)
  const questions = Object.fromEntries(QUESTIONS.map((name) => [name, ask(name)]))

  const handle: EditorHandle = {
    ...(questions as Pick<EditorHandle, (typeof QUESTIONS)[number]>),
    getContent: async () => contentOf(await trigger('getContent')),
    readContent: async (html) => contentOf(await trigger('readContent', html)),
    trigger,
    addListener(listener) {
      if (typeof listener !== 'function') {
        console.warn('addListener: handler must be a function')
        return -1
      }
      listeners.set(nextListener, listener)
      return nextListener++
    },
    removeListener(id) {
      if (typeof id !== 'number' || id < 0) console.warn('removeListener: invalid listenerId')
      else listeners.delete(id)
    },
  }

  function tell(event: EditorBridgeEvent): void {
    for (const [id, listener] of listeners) {
      try {
        listener(event)
      } catch (error) {
        console.error(`Error in listener ${id}:`, error)
      }
    }
  }

  return {
    handle,
    receive(data: unknown): void {
      if (!data) {
        console.warn('Invalid message event')
        return
      }
      let event: EditorBridgeEvent | null
      try {
        event = JSON.parse(String(data))
      } catch (error) {
        console.error('Failed to parse message:', error)
        return
      }
      if (event?.type === 'response') take(event.messageId)?.resolve(event.payload)
      else if (event?.type === 'ready') onReady()
      else if (event?.type) tell(event)
    },
    /** Forgets everything; what is still asked is never answered. */
    close(): void {
      for (const messageId of [...pending.keys()]) take(messageId)
      listeners.clear()
    },
  }
}
