import type { PlayerWallet } from './usePlayerWallet'

type ShopClosedError = { readonly ok: false; readonly message: string }

/**
 * Returns why purchases are not possible: the player's identity is unknown, or the account's coins are not available.
 * Returns `null` if they are possible.
 */
export function shopClosedReason({
  identity,
  economyEnabled,
}: Pick<PlayerWallet, 'identity' | 'economyEnabled'>): ShopClosedError | null {
  if (identity.kind === 'unknown')
    return { ok: false, message: 'Still looking for your account. Try again in a moment.' }
  if (identity.kind === 'member' && !economyEnabled)
    return { ok: false, message: 'The shop is closed at the moment. No coins were spent.' }
  return null
}
