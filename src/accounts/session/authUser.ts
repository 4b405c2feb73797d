type Metadata = { [field: string]: unknown }

/** The fields of the backend's user record that the application reads. */
export type AuthUser = {
  id: string
  email?: string | null
  phone?: string | null
  created_at?: string
  email_confirmed_at?: string | null
  last_sign_in_at?: string | null
  user_metadata?: Metadata
  app_metadata?: { provider?: string; providers?: string[] }
  identities?: { provider?: string; identity_data?: Metadata }[]
}

/** Earlier accounts contain names in an encoding that differs from the profile's (see `normalizeName`). */
const trimText = (value: unknown) => (typeof value === 'string' ? value.trim().normalize('NFC') : '')

const NAME_FIELDS = ['name', 'full_name', 'display_name']

/**
 * Returns the fields for a name that the player has chosen. It is stored in several fields, because providers overwrite
 * `name` at each sign-in.
 */
export const nameFields = (name: string) => ({ name, display_name: name, chosen_name: name })

/**
 * Removes the name and the photo that somebody else may have entered when signing up with the player's address. Without
 * `guest`, the player's own device saves them again.
 */
export const NO_SIGN_UP_DETAILS = Object.fromEntries(
  [...NAME_FIELDS, 'chosen_name', 'interim_name', 'avatar_url', 'picture', 'image', 'guest'].map((field) => [
    field,
    null,
  ]),
)

const metadataText = (user: AuthUser | null | undefined, field: string) => trimText(user?.user_metadata?.[field])

/** Returns whether the player has chosen the account's name. */
export const hasChosenName = (user: AuthUser): boolean => metadataText(user, 'chosen_name') !== ''

/**
 * Returns the name that other players see. Until the player has chosen one, this is the name of the guest who created
 * the account.
 */
export const publicNameOf = (user: AuthUser | null | undefined, guestName?: string): string =>
  metadataText(user, 'chosen_name') || metadataText(user, 'interim_name') || trimText(guestName) || 'Player'

/**
 * Returns the account's name, otherwise a name derived from the e-mail address, otherwise the fallback. Other players
 * must not see it before the player has confirmed it; `publicNameOf` returns the name for them.
 */
export function resolveDisplayName(user: AuthUser | null | undefined, fallback?: string | null): string {
  const accountName = ['chosen_name', ...NAME_FIELDS].map((field) => metadataText(user, field)).find(Boolean)
  if (accountName) return accountName
  const [mailbox = ''] = trimText(user?.email).split('@')
  const [firstWord = ''] = mailbox.split(/[._\-+]/)
  if (firstWord) return firstWord.charAt(0).toUpperCase() + firstWord.slice(1)
  return trimText(fallback) || 'Player'
}

export const authUserLabel = (user: Partial<AuthUser> | null | undefined, fallback?: string | null): string =>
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
  // The data of a sign-up by e-mail may be somebody else's.
  const providers = (user?.identities ?? []).filter(({ provider }) => provider !== 'email')
  const providerPhotos = providers.flatMap(({ identity_data: data }) => [data?.avatar_url, data?.picture])
  const isSafe = (url: string) => url.length <= 2048 && /^https:/i.test(url)
  return [avatar_url, picture, image, ...providerPhotos].map(trimText).find(isSafe) ?? null
}
