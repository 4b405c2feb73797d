import { STRINGS_EN } from './stringsEn'
import { STRINGS_HI } from './stringsHi'
import { STRINGS_SI } from './stringsSi'
import { STRINGS_TA } from './stringsTa'

export type StringKey = keyof typeof STRINGS_EN
export type Locale = 'en' | 'si' | 'ta' | 'hi'

export const STRINGS: Record<Locale, Partial<Record<StringKey, string>>> = {
  en: STRINGS_EN,
  si: STRINGS_SI,
  ta: STRINGS_TA,
  hi: STRINGS_HI,
}

export const LOCALES: readonly Locale[] = ['en', 'si', 'ta', 'hi']

/** The locales that players may choose; the others wait for texts on every screen. */
export const ENABLED_LOCALES: readonly Locale[] = ['en']

export const NATIVE_NAMES: Record<Locale, string> = { en: 'English', si: 'සිංහල', ta: 'தமிழ்', hi: 'हिन्दी' }

const textOf = (table: Partial<Record<string, string>>, key: string) =>
  Object.hasOwn(table, key) ? table[key] : undefined

/** The text in the locale, else in English, else the key. A placeholder without a value stays as written. */
export function translate(key: string, locale: Locale = 'en', values?: Record<string, string | number>): string {
  const text = textOf(STRINGS[locale], key) ?? textOf(STRINGS_EN, key) ?? key
  if (!values) return text
  return text.replace(/\{(\w+)\}/g, (whole, name) => (Object.hasOwn(values, name) ? String(values[name]) : whole))
}
