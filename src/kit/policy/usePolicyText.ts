import { useCallback, useEffect, useState } from 'react'
import { useLanguage } from '@/i18n/i18n'
import type { Language } from '@/types/language'
import type { PolicyText } from './policy-text'

/** Long texts, which load only when somebody reads them. */
const TEXTS: Record<Language, () => Promise<{ policyText: PolicyText }>> = {
  en: () => import('./texts/en'),
  zh_cn: () => import('./texts/zh_cn'),
  zh_tw: () => import('./texts/zh_tw'),
}

export const preloadPolicies = (): Promise<unknown> =>
  Promise.all(Object.values(TEXTS).map((load) => load()))

/** The documents in the user's language; null while they load, "failed" when they could not. */
export function usePolicyText() {
  const language = useLanguage()
  const [text, setText] = useState<PolicyText | 'failed' | null>(null)

  const load = useCallback(() => {
    let wanted = true
    setText(null)
    TEXTS[language]()
      .then(({ policyText }) => wanted && setText(policyText))
      .catch((error: unknown) => {
        console.warn('[policy]:', error)
        if (wanted) setText('failed')
      })
    return () => {
      wanted = false
    }
  }, [language])
  useEffect(load, [load])

  return { text, load }
}
