import type { Locale } from './locales'
import { STRINGS_EN } from './stringsEn'
import { STRINGS_HI } from './stringsHi'
import { STRINGS_SI } from './stringsSi'
import { STRINGS_TA } from './stringsTa'
import { textIn } from './textIn'

export type StringKey = keyof typeof STRINGS_EN

export const STRINGS: Record<Locale, Partial<Record<StringKey, string>>> = {
  en: STRINGS_EN,
  si: STRINGS_SI,
  ta: STRINGS_TA,
  hi: STRINGS_HI,
}

/**
 * Returns the text in the given language, or in English, or the key itself. Placeholders without a value stay
 * unchanged.
 */
export function translate(key: string, locale: Locale = 'en', values?: Record<string, string | number>): string {
  const text = textIn(STRINGS[locale], key) ?? textIn(STRINGS_EN, key) ?? key
  if (!values) return text
  return text.replace(/\{(\w+)\}/g, (placeholder, name) =>
    Object.hasOwn(values, name) ? String(values[name]) : placeholder,
  )
}
