export type WalletRecord = {
  /**
   * The user's or guest's id with the prefix "signed:" or "guest:". A device may contain wallets of several players.
   */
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
  /** Whether the starter grant is known to have been given. */
  readonly grantApplied: boolean
  /** Whether the server has given the starter grant since the page was opened. */
  readonly grantAppliedThisSession: boolean
  readonly subjectId: string | null
  /** Time of the last update; 0 if there was none. */
  readonly updatedAtMs: number
  readonly errorMessage: string | null
}

/** Removes the row for trophies while their balance is 0, because no feature grants trophies yet. */
export const visibleCurrencies = <Row extends { readonly field: keyof WalletBalances }>(
  rows: readonly Row[],
  balances: WalletBalances | null,
): readonly Row[] => rows.filter(({ field }) => field !== 'trophies' || Boolean(balances?.trophies))

/** Whether the balances were ever loaded. Before that, 0 means "unknown". */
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
