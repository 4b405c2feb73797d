export type WalletRecord = {
  /** "signed:" or "guest:" and the id: one device may hold the wallets of several players. */
  readonly userId: string
  readonly coins: number
  readonly gems: number
  readonly xp: number
  readonly trophies: number
}

export type WalletBalances = Omit<WalletRecord, 'userId'>

export type WalletDurability = 'unknown' | 'guest' | 'signed-loading' | 'signed-server' | 'signed-error'

export type WalletSnapshot = {
  readonly wallet: WalletRecord
  readonly durability: WalletDurability
  /** The starter grant is known to have been applied. */
  readonly grantApplied: boolean
  /** The server gave it while this page was open. */
  readonly grantAppliedThisSession: boolean
  readonly subjectId: string | null
  /** When the figures were true; 0 while there are none. */
  readonly updatedAtMs: number
  readonly errorMessage: string | null
}

/** Nothing pays trophies yet, and a count of 0 would promise that something does. */
export const shownCurrencies = <Row extends { readonly field: keyof WalletBalances }>(
  rows: readonly Row[],
  balances: WalletBalances | null,
): readonly Row[] => rows.filter(({ field }) => field !== 'trophies' || Boolean(balances?.trophies))

/** A balance that has never been read is not 0. */
export const areBalancesKnown = ({ durability, updatedAtMs }: WalletSnapshot): boolean =>
  durability === 'guest' || updatedAtMs > 0

const DURABILITY_TEXTS: Readonly<Record<WalletDurability, string>> = {
  unknown: 'Loading wallet…',
  guest: 'Kept on this device',
  'signed-loading': 'Loading wallet…',
  'signed-server': 'Wallet saved to your account',
  'signed-error': "Couldn't sync wallet",
}

export const walletDurabilityText = (durability: WalletDurability): string => DURABILITY_TEXTS[durability]

export const emptyWallet = (userId: string): WalletRecord => ({ userId, coins: 0, gems: 0, xp: 0, trophies: 0 })

export const UNKNOWN_WALLET: WalletSnapshot = Object.freeze({
  wallet: Object.freeze(emptyWallet('__unknown__')),
  durability: 'unknown',
  grantApplied: false,
  grantAppliedThisSession: false,
  subjectId: null,
  updatedAtMs: 0,
  errorMessage: null,
})
