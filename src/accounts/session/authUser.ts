type Metadata = { [field: string]: unknown }

/** The fields of the backend's user record that the application reads. */
export type AuthUser = {
  id: string
  email?: string | null
  phone?: string | null
  created_at?: string
  last_sign_in_at?: string | null
  user_metadata?: Metadata
  app_metadata?: { provider?: string; providers?: string[] }
  identities?: { identity_data?: Metadata }[]
}

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export type NameRules = {
  /** Fields that can contain the name. The first one that is not blank is used. */
  readonly fields?: readonly string[]
  /** True if the name must not be derived from the e-mail address. */
  readonly hidesMail?: boolean
}

const NAME_FIELDS = ['name', 'full_name', 'display_name']

/**
 * Returns the fields for a name that the player has chosen. It is stored in several fields, because providers overwrite
 * `name` at each sign-in.
 */
export const chosenName = (name: string) => ({ name, display_name: name, chosen_name: name })

/** Returns the account's name, or an empty string. */
export const ownName = (user: AuthUser | null | undefined, fields: readonly string[] = NAME_FIELDS): string =>
  ['chosen_name', ...fields].map((field) => trimmed(user?.user_metadata?.[field])).find(Boolean) ?? ''

/** Returns the account's name, otherwise a name derived from the e-mail address, otherwise the fallback. */
export function resolveDisplayName(
  user: AuthUser | null | undefined,
  fallback?: string | null,
  { fields = NAME_FIELDS, hidesMail = false }: NameRules = {},
): string {
  const own = ownName(user, fields)
  if (own) return own
  if (hidesMail) return trimmed(fallback) || 'Player'
  const [mailbox = ''] = trimmed(user?.email).split('@')
  const [token = ''] = mailbox.split(/[._\-+]/)
  if (token) return token.charAt(0).toUpperCase() + token.slice(1)
  return trimmed(fallback) || 'Player'
}

export const authUserLabel = (user: AuthUser | null | undefined, fallback?: string | null): string =>
  trimmed(user?.email) || trimmed(fallback) || 'Player'

/**
 * Saved in the account of a player who has removed the photo, because the provider sends its own photo at each sign-in.
 */
export const WITHOUT_PROVIDER_PHOTO = { hides_provider_photo: true } as const

/**
 * Returns the URL of the player's photo at the sign-in provider. Only https is allowed, because other schemes could run
 * scripts or read files.
 */
export function avatarUrlFromAuthUser(user: AuthUser | null | undefined): string | null {
  const { avatar_url, picture, image, hides_provider_photo } = user?.user_metadata ?? {}
  if (hides_provider_photo === true) return null
  const atProviders = (user?.identities ?? []).flatMap(({ identity_data: data }) => [data?.avatar_url, data?.picture])
  const isSafe = (url: string) => url.length <= 2048 && /^https:/i.test(url)
  return [avatar_url, picture, image, ...atProviders].map(trimmed).find(isSafe) ?? null
}
