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

const trimText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export type NameRules = {
  /** Fields that can contain the name. The first one that is not blank is used. */
  readonly fields?: readonly string[]
  /** True if the name must not be derived from the e-mail address. */
  readonly ignoresEmail?: boolean
}

const NAME_FIELDS = ['name', 'full_name', 'display_name']

/**
 * Returns the fields for a name that the player has chosen. It is stored in several fields, because providers overwrite
 * `name` at each sign-in.
 */
export const nameFields = (name: string) => ({ name, display_name: name, chosen_name: name })

/** Returns the account's name, or an empty string. */
export const accountNameOf = (user: AuthUser | null | undefined, fields: readonly string[] = NAME_FIELDS): string =>
  ['chosen_name', ...fields].map((field) => trimText(user?.user_metadata?.[field])).find(Boolean) ?? ''

/** Returns the account's name, otherwise a name derived from the e-mail address, otherwise the fallback. */
export function resolveDisplayName(
  user: AuthUser | null | undefined,
  fallback?: string | null,
  { fields = NAME_FIELDS, ignoresEmail = false }: NameRules = {},
): string {
  const accountName = accountNameOf(user, fields)
  if (accountName) return accountName
  if (ignoresEmail) return trimText(fallback) || 'Player'
  const [mailbox = ''] = trimText(user?.email).split('@')
  const [firstWord = ''] = mailbox.split(/[._\-+]/)
  if (firstWord) return firstWord.charAt(0).toUpperCase() + firstWord.slice(1)
  return trimText(fallback) || 'Player'
}

export const authUserLabel = (user: AuthUser | null | undefined, fallback?: string | null): string =>
  trimText(user?.email) || trimText(fallback) || 'Player'

/**
 * Saved in the account of a player who has removed the photo, because the provider sends its own photo at each sign-in.
 */
export const HIDE_PROVIDER_PHOTO = { hides_provider_photo: true } as const

/**
 * Returns the URL of the player's photo at the sign-in provider. Only https is allowed, because other schemes could run
 * scripts or read files.
 */
export function avatarUrlFromAuthUser(user: AuthUser | null | undefined): string | null {
  const { avatar_url, picture, image, hides_provider_photo } = user?.user_metadata ?? {}
  if (hides_provider_photo === true) return null
  const providerPhotos = (user?.identities ?? []).flatMap(({ identity_data: data }) => [
    data?.avatar_url,
    data?.picture,
  ])
  const isSafe = (url: string) => url.length <= 2048 && /^https:/i.test(url)
  return [avatar_url, picture, image, ...providerPhotos].map(trimText).find(isSafe) ?? null
}
