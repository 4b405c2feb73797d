import { useEffect, useState } from 'react'
import { readText, writeText } from '../storage/storage'
import { ENABLED_LOCALES, type Locale } from './locales'

const KEY = 'velmora304.locale.v1'

function readLocale(): Locale {
  const stored = readText(KEY)
  return ENABLED_LOCALES.find((locale) => locale === stored) ?? 'en'
}

/**
 * The selected language without its texts. Every page shows the language selector, but few pages need the texts of all
 * languages.
 */
export function useStoredLocale() {
  const choice = useState(readLocale)
  const [locale] = choice
  useEffect(() => {
    writeText(KEY, locale)
  }, [locale])
  return choice
}
