export type AuthErrorMode = 'signin' | 'signup' | 'reset' | 'oauth' | 'new-password' | 'rename'

/** The backend must be configured with the same minimum (see `docs/deploying.md`). */
export const MIN_PASSWORD_LENGTH = 8
export const PASSWORD_TOO_SHORT_TEXT = `Your password is too short. Please use at least ${MIN_PASSWORD_LENGTH} characters.`

/** Backends limit e-mails and text messages per hour. */
export const TOO_MANY_MESSAGES_TEXT = 'Too many attempts. Please wait: it can take up to an hour.'

const ERROR_TEXTS: readonly [RegExp, string][] = [
  [/invalid credentials|invalid login credentials|invalid_grant/, 'Email or password is incorrect. Please try again.'],
  [
    /email not confirmed|email_not_confirmed/,
    'Please confirm your email first — check your inbox for the link. If you can’t find it, “Forgot password?” sends a new one.',
  ],
  [
    /already registered|already in use|user_already_exists|already exists/,
    'An account with this email already exists. Try signing in instead.',
  ],
  [
    /not an e-?mail address|validate email address|email address .*invalid/,
    "That doesn't look like an email address. Please check it.",
  ],
  [/(email|sms) rate limit/, TOO_MANY_MESSAGES_TEXT],
  [/rate limit|too many|429|only request this (after|once)/, 'Too many attempts. Please wait a moment and try again.'],
  [
    // "load failed" is Safari's message for a lost connection.
    /fetch failed|failed to fetch|networkerror|network error|offline|load failed/,
    'Connection problem. Check your internet and try again.',
  ],
  [
    /cookies blocked/,
    'Your browser blocks the cookies that this sign-in needs. Allow them for this site, or sign in with your email.',
  ],
  [
    /password is known|easy to guess/,
    'Many people use this password, so it is easy to guess. Please choose another one.',
  ],
  [/password .*(short|weak)|weak password|(at least \d+|6|8) characters/s, PASSWORD_TOO_SHORT_TEXT],
  [/password should contain/, 'Your password is too simple. Please mix small and capital letters, digits and symbols.'],
  [
    // The limit is 72 bytes. Letters of most Asian scripts have 3, and their vowel signs 3 more.
    /password .*longer than/,
    'Your password is too long. Please use at most 72 characters. A Sinhala or Tamil letter counts as 3 or more.',
  ],
]

const DEFAULT_TEXTS: Record<AuthErrorMode, string> = {
  signin: 'Sign-in failed. Please try again.',
  oauth: 'Sign-in failed. Please try again.',
  signup: "We couldn't create your account. Please try again.",
  reset: "We couldn't send the reset email. Please try again.",
  'new-password': "We couldn't save your new password. Please try again, or ask for a new link.",
  rename: "We couldn't save your name. Please try again.",
}

/** Returns a text for players. The auth service's own messages are never shown. */
export function friendlyAuthError(serviceMessage: string | null | undefined, mode: AuthErrorMode): string {
  const text = (serviceMessage ?? '').toLowerCase()
  return ERROR_TEXTS.find(([pattern]) => pattern.test(text))?.[1] ?? DEFAULT_TEXTS[mode]
}
