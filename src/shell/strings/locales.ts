export type Locale = 'en' | 'si' | 'ta' | 'hi'

export const LOCALES: readonly Locale[] = ['en', 'si', 'ta', 'hi']

/** The locales that players may choose; the others wait for texts on every screen. */
export const ENABLED_LOCALES: readonly Locale[] = ['en']

export const NATIVE_NAMES: Record<Locale, string> = { en: 'English', si: 'සිංහල', ta: 'தமிழ்', hi: 'हिन्दी' }
