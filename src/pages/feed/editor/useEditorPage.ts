/*
 * Loads the page's HTML on mount and keeps it in state, with further tries left to `onReturn`
 * until one succeeds.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { onReturn } from '@/platform/connection'
import { readEditorPage } from '@/platform/editor-page'

/** The HTML of the editor's page; empty until it is there. */
export function useEditorPage(onError: (description: string) => void): string {
  const [html, setHtml] = useState('')
  // Calls the newest `onError` without making it a dependency that would start the load again.
  const fail = useEffectEvent((error: unknown) =>
    onError(error instanceof Error ? error.message : ''),
  )
  useEffect(() => {
    if (html) return
    const load = () => readEditorPage().then(setHtml, (error: unknown) => fail(error))
    void load()
    return onReturn(load)
  }, [html])
  return html
}
