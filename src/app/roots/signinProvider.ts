/**
 * Names the sign-in provider from account data. A known name in the metadata wins; otherwise the
 * email and phone fields decide.
 */
const PROVIDERS = ['email', 'phone', 'google', 'facebook', 'apple'] as const
export type SigninProvider = (typeof PROVIDERS)[number]

type SignedInUser = {
  email?: string | null
  phone?: string | null
  app_metadata?: { provider?: unknown; providers?: unknown }
}

/** Returns the provider that the player signed in with, if the account data contains it. */
export function detectSigninProvider(
  user: SignedInUser | null | undefined,
  session: { user?: { phone?: string | null } } | null | undefined,
): SigninProvider | undefined {
  if (!user) return undefined
  const { provider, providers } = user.app_metadata ?? {}
  // `provider` comes before the first entry of `providers`. Lower case lets `Google` match
  // `google`.
  const providerName = String(provider || (Array.isArray(providers) && providers[0]) || '').toLowerCase()
  const knownProvider = PROVIDERS.find((name) => name === providerName)
  if (knownProvider) return knownProvider
  // With a phone in the session, the email no longer decides.
  if (user.email && !session?.user?.phone) return 'email'
  return user.phone ? 'phone' : undefined
}
