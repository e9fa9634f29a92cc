import { fieldsOf, listOf, readJson } from '../src/utils/json'

declare global {
  interface Window {
    /** The way to the app from the web view of a phone. */
    ReactNativeWebView?: { postMessage(text: string): void }
  }
}

export interface Request {
  messageId: string
  method: string
  args: unknown[]
}

/** In a browser, rather than in the web view of a phone. */
export const framed = window.parent !== window

/** The app has made the page's address, so no other site that frames it hears a word. */
const appOrigin = framed ? new URL(window.location.href).origin : ''

export function send(event: { type: string; [member: string]: unknown }): void {
  const text = JSON.stringify(event)
  if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text)
  else if (framed) window.parent.postMessage(text, appOrigin)
}

function readRequest(data: unknown): Request | null {
  if (typeof data !== 'string') return null
  const { messageId, method, args } = fieldsOf(readJson(data))
  if (typeof messageId !== 'string' || typeof method !== 'string') return null
  return { messageId, method, args: listOf(args) }
}

/** Takes requests from the app alone: from the page around, or from the web view, which is no window. */
export function onRequest(listener: (request: Request) => void): void {
  const sender = framed ? window.parent : null
  const receive = (event: Event) => {
    if (!(event instanceof MessageEvent) || event.source !== sender) return
    const request = readRequest(event.data)
    if (request) listener(request)
  }
  window.addEventListener('message', receive)
  // Android's web view speaks to the document.
  document.addEventListener('message', receive)
}
