import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { GUEST_STARTER_COINS, STARTER_BUNDLE_COINS } from '../catalogues/prices'
import { emptyWallet, type WalletRecord, type WalletSnapshot } from './walletSnapshot'

/** Part of the idempotency key of the guest's starter grant. */
const STARTER_GRANT_KEY_PART = 'GUEST_STARTER_GRANT_COINS'

const balance = v.pipe(v.number(), v.safeInteger(), v.minValue(0))
const count = v.fallback(balance, 0)
const texts = v.fallback(v.array(v.string()), [])
const entrySchema = v.pipe(
  v.object({
    wallet: v.fallback(
      v.object({
        userId: v.fallback(v.string(), ''),
        coins: v.fallback(v.nullable(balance), null),
        gems: count,
        xp: count,
        trophies: count,
      }),
      { userId: '', coins: null, gems: 0, xp: 0, trophies: 0 },
    ),
    seenKeys: texts,
    recent: v.fallback(v.array(v.unknown()), []),
    updatedAtMs: count,
  }),
  v.transform((entry) => {
    // If the stored coins are unreadable, a guest who has received the starter grant gets its amount again.
    const grantedCoins = entry.seenKeys.some((key) => key.includes(STARTER_GRANT_KEY_PART)) ? GUEST_STARTER_COINS : 0
    return { ...entry, wallet: { ...entry.wallet, coins: entry.wallet.coins ?? grantedCoins } }
  }),
)
type GuestWalletEntry = v.InferOutput<typeof entrySchema>

const subjects = v.pipe(
  v.record(v.string(), v.unknown()),
  v.transform((stored): Readonly<Record<string, GuestWalletEntry>> => {
    const validEntries = Object.entries(stored).flatMap(([subjectId, value]) => {
      const entry = v.safeParse(entrySchema, value)
      return entry.success ? [[subjectId, entry.output] as const] : []
    })
    return Object.fromEntries(validEntries)
  }),
)

const storeSchema = v.object({ version: v.literal(1), subjects })

/** Coins granted to guests on this device, by guest id. */
export const guestWalletRecord = createLocalRecord<v.InferOutput<typeof storeSchema>>({
  key: 'velmora304.economyWallet.v1',
  schema: storeSchema,
  initial: () => ({ version: 1, subjects: {} }),
})

function applyGuestStarterGrant(
  guestId: string,
  walletBefore: WalletRecord,
  seenKeys: readonly string[],
  version = 'V1',
) {
  const idempotencyKey = `guest:${guestId}|${STARTER_GRANT_KEY_PART}_${version}`
  if (seenKeys.includes(idempotencyKey) || walletBefore.coins > 0)
    return { walletAfter: walletBefore, applied: false, newSeenKey: null, idempotencyKey } as const
  const walletAfter = { ...walletBefore, coins: walletBefore.coins + GUEST_STARTER_COINS }
  return { walletAfter, applied: true, newSeenKey: idempotencyKey, idempotencyKey } as const
}

/** Returns the guest's wallet, including the starter grant. Stores nothing. */
export function readGuestWallet(guestId: string): { snapshot: WalletSnapshot; newSeenKey: string | null } {
  const subjectId = `guest:${guestId}`
  const entry = guestWalletRecord.read().subjects[subjectId]
  const seenKeys = entry?.seenKeys ?? []
  const storedWallet = { ...emptyWallet(subjectId), ...entry?.wallet, userId: subjectId }
  const { walletAfter, newSeenKey } = applyGuestStarterGrant(guestId, storedWallet, seenKeys)
  const snapshot: WalletSnapshot = {
    wallet: walletAfter,
    durability: 'guest',
    grantApplied: newSeenKey !== null || seenKeys.length > 0,
    grantAppliedThisSession: false,
    subjectId,
    updatedAtMs: newSeenKey ? Date.now() : (entry?.updatedAtMs ?? 0),
    errorMessage: null,
  }
  return { snapshot, newSeenKey }
}

/** Saves the guest's wallet, and remembers the idempotency key of the change. */
function storeGuestWallet({ wallet, updatedAtMs }: WalletSnapshot, newSeenKey: string): void {
  guestWalletRecord.update((wallets) => {
    const entry = wallets.subjects[wallet.userId]
    const next: GuestWalletEntry = {
      wallet,
      seenKeys: [...(entry?.seenKeys ?? []), newSeenKey],
      recent: entry?.recent ?? [],
      updatedAtMs,
    }
    return { ...wallets, subjects: { ...wallets.subjects, [wallet.userId]: next } }
  })
}

/** Stores the starter grant of a new guest. */
export function storeStarterGrant(guestId: string): void {
  const { snapshot, newSeenKey } = readGuestWallet(guestId)
  if (newSeenKey) storeGuestWallet(snapshot, newSeenKey)
}

/**
 * Part of the idempotency key of the starter bundle. If a guest has such a key, the bundle's coins are already included
 * in the device's balance.
 */
const STARTER_BUNDLE_KEY_PART = 'STARTER_BUNDLE_COINS'

/** Returns the guest's granted coins that are not part of the device's balance yet. */
export function unmergedGuestCoins(guestId: string, mergedCoins: number): number {
  const { wallet } = readGuestWallet(guestId).snapshot
  const seenKeys = guestWalletRecord.read().subjects[wallet.userId]?.seenKeys ?? []
  const bundleCoins = seenKeys.some((key) => key.includes(STARTER_BUNDLE_KEY_PART)) ? STARTER_BUNDLE_COINS : 0
  return Math.max(0, wallet.coins - bundleCoins - mergedCoins)
}
