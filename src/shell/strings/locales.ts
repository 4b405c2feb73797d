export type Locale = 'en' | 'si' | 'ta' | 'hi'

export const LOCALES: readonly Locale[] = ['en', 'si', 'ta', 'hi']

/** Languages that players can choose. The others are not fully translated yet. */
export const ENABLED_LOCALES: readonly Locale[] = ['en']

export const NATIVE_NAMES: Record<Locale, string> = { en: 'English', si: 'සිංහල', ta: 'தமிழ்', hi: 'हिन्दी' }
