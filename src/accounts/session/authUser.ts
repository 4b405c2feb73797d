type Metadata = { [field: string]: unknown }

/** The backend's user record, as far as the application reads it. */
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
  /** Where names stand, the first that is not blank counts. */
  readonly fields?: readonly string[]
  /** Never makes a name of the e-mail address. */
  readonly hidesMail?: boolean
}

const NAME_FIELDS = ['name', 'full_name', 'display_name']

/** What the player asks to be called. A provider writes its own `name` over the first field with each sign-in. */
export const chosenName = (name: string) => ({ name, display_name: name, chosen_name: name })

/** The name that the account tells, or an empty text. */
export const ownName = (user: AuthUser | null | undefined, fields: readonly string[] = NAME_FIELDS): string =>
  ['chosen_name', ...fields].map((field) => trimmed(user?.user_metadata?.[field])).find(Boolean) ?? ''

/** The player's own name, else one made of the e-mail address, else the fallback. */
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

/** Written into the account by a player who wants no picture; the provider sends its own along with each sign-in. */
export const WITHOUT_PROVIDER_PHOTO = { hides_provider_photo: true } as const

/** The player's picture at the provider. Only https: any other scheme could carry a script or a foreign file. */
export function avatarUrlFromAuthUser(user: AuthUser | null | undefined): string | null {
  const { avatar_url, picture, image, hides_provider_photo } = user?.user_metadata ?? {}
  if (hides_provider_photo === true) return null
  const atProviders = (user?.identities ?? []).flatMap(({ identity_data: data }) => [data?.avatar_url, data?.picture])
  const isSafe = (url: string) => url.length <= 2048 && /^https:/i.test(url)
  return [avatar_url, picture, image, ...atProviders].map(trimmed).find(isSafe) ?? null
}
