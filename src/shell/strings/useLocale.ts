/*
 * Gives components a lookup function `t` for the stored language. English is bundled, while the
 * other tables are imported only when another language is selected.
 */
import { useCallback, useEffect, useState } from 'react'
import { LOCALES, type Locale } from './locales'
import { STRINGS_EN } from './stringsEn'
import { textIn } from './textIn'
import { useStoredLocale } from './useStoredLocale'

type Texts = Partial<Record<string, string>>

/** Returns the texts in the given language. Until these have loaded, the English texts are returned. */
function useTextsOf(locale: Locale): Texts {
  const [texts, setTexts] = useState<Texts>(STRINGS_EN)
  useEffect(() => {
    if (locale === 'en') return
    let isUnmounted = false
    import('./strings').then(({ STRINGS }) => isUnmounted || setTexts(STRINGS[locale])).catch(() => {})
    // Also runs when the language changes: a late import is then ignored, and English replaces the
    // old texts until the new ones arrive. If the import fails, English stays.
    return () => {
      isUnmounted = true
      setTexts(STRINGS_EN)
    }
  }, [locale])
  return texts
}

export function useLocale() {
  const [locale, setLocale] = useStoredLocale()
  const texts = useTextsOf(locale)
  const t = useCallback((key: string) => textIn(texts, key) ?? textIn(STRINGS_EN, key) ?? key, [texts])
  return { t, locale, setLocale, available: LOCALES }
}
