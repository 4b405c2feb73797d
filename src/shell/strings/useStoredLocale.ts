import { useEffect, useState } from 'react'
import { readText, writeText } from '../storage/storage'
import { ENABLED_LOCALES, type Locale } from './locales'

const KEY = 'velmora304.locale.v1'

function readLocale(): Locale {
  const stored = readText(KEY)
  return ENABLED_LOCALES.find((locale) => locale === stored) ?? 'en'
}

/**
 * Returns the selected language and its setter, without loading the texts. Every page shows the language selector, but
 * few pages need texts in other languages.
 */
export function useStoredLocale() {
  const choice = useState(readLocale)
  const [locale] = choice
  useEffect(() => {
    writeText(KEY, locale)
  }, [locale])
  return choice
}
