import { useCallback } from 'react'
import { LOCALES } from './locales'
import { translate } from './strings'
import { useStoredLocale } from './useStoredLocale'

export function useLocale() {
  const [locale, setLocale] = useStoredLocale()
  const t = useCallback((key: string) => translate(key, locale), [locale])
  return { t, locale, setLocale, available: LOCALES }
}
