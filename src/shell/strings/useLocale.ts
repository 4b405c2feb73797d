import { useCallback, useEffect, useState } from 'react'
import { readText, writeText } from '../storage'
import { ENABLED_LOCALES, LOCALES, type Locale, translate } from './strings'

const KEY = 'velmora304.locale.v1'

function readLocale(): Locale {
  const stored = readText(KEY)
  return ENABLED_LOCALES.find((locale) => locale === stored) ?? 'en'
}

export function useLocale() {
  const [locale, setLocale] = useState(readLocale)
  useEffect(() => {
    writeText(KEY, locale)
  }, [locale])
  const t = useCallback((key: string) => translate(key, locale), [locale])
  return { t, locale, setLocale, available: LOCALES }
}
