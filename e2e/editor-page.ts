import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import type { Server } from './app.js'

/** What the page tells of itself, as the web view of a phone gets it. */
interface PhoneView extends Window {
  told: { type: string; payload?: unknown }[]
  ask(method: string, ...args: unknown[]): Promise<unknown>
}

/** Plays the phone's web view around the page. */
function playPhone(): void {
  const view = window as unknown as PhoneView
  const waiting = new Map<string, (payload: unknown) => void>()
  view.told = []
  view.ask = (method, ...args) =>
    new Promise((resolve) => {
      const messageId = `request-${Math.random()}`
      waiting.set(messageId, resolve)
      const data = JSON.stringify({ messageId, method, args })
      document.dispatchEvent(new MessageEvent('message', { data }))
    })
  window.ReactNativeWebView = {
    postMessage(text) {
      const event = JSON.parse(text)
      if (event.type === 'response') waiting.get(event.messageId)?.(event.payload)
      else view.told.push(event)
    },
  }
}

export type Ask = <T = unknown>(method: string, ...args: unknown[]) => Promise<T>

/** Opens the note editor's page alone, and answers the way to its methods. */
export async function openEditorPage(page: Page, server: Pick<Server, 'address'>): Promise<Ask> {
  const folder = join(process.env.BUNDLE_READY ?? '', 'assets/editor')
  const file = readdirSync(folder).find((name) => name.endsWith('.html'))
  await page.addInitScript(playPhone)
  await page.goto(`${server.address}/assets/editor/${file}`)
  return <T>(method: string, ...args: unknown[]) =>
    page.evaluate(([name, values]) => (window as unknown as PhoneView).ask(name, ...values), [
      method,
      args,
    ] as const) as Promise<T>
}
