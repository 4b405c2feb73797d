import { areBalancesKnown, type WalletSnapshot } from './walletSnapshot'

/** The coins that a player reads on every page: the account's, or the guest's one balance. Null while nobody knows. */
export const balanceOf = (wallet: WalletSnapshot): number | null =>
  areBalancesKnown(wallet) ? wallet.wallet.coins : null
