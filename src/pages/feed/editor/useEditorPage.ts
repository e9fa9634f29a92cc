import { useEffect, useEffectEvent, useState } from 'react'
import { readEditorPage } from '@/platform/editor-page'

/** The HTML of the editor's page; empty until it is there. */
export function useEditorPage(onError: (description: string) => void): string {
  const [html, setHtml] = useState('')
  const fail = useEffectEvent((error: unknown) =>
    onError(error instanceof Error ? error.message : ''),
  )
  useEffect(() => {
    readEditorPage().then(setHtml, (error: unknown) => fail(error))
  }, [])
  return html
}
