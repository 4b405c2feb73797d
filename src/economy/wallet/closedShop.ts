import type { PlayerWallet } from './usePlayerWallet'

type ClosedShop = { readonly ok: false; readonly message: string }

/**
 * Returns why purchases are not possible: the player's identity is unknown, or the account's coins are not available.
 * Returns `null` if they are possible.
 */
export function closedShop({ who, economyEnabled }: Pick<PlayerWallet, 'who' | 'economyEnabled'>): ClosedShop | null {
  if (who.kind === 'unknown') return { ok: false, message: 'Still looking for your account. Try again in a moment.' }
  if (who.kind === 'member' && !economyEnabled)
    return { ok: false, message: 'The shop is closed at the moment. No coins were spent.' }
  return null
}
