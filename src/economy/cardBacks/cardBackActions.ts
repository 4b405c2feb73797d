import * as v from 'valibot'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { currentIdentity, identityReady, isSamePlayer } from '../../accounts/session/playerIdentity'
import {
  equipCardBackLocally,
  isCardBackOwned,
  readActiveCardBackId,
  unlockCardBackLocally,
} from '../../cardart/cardBackStore'
import { findSeasonCardBack } from '../../cardart/seasonCardBacks'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { OTHER_PLAYER_ERROR } from '../cosmetics/shopErrors'
import { purchaseCosmetic } from '../progression/cosmeticOwnership'
import { syncCardBacksKeepingGrants } from '../progression/grantedCardBacks'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { type CardBackListing, cardBackIdempotencyKey, equipCardBack, unlockCardBack } from './cardBackService'

export type CardBackActionResult = { readonly ok: true } | { readonly ok: false; readonly message: string }

const NOT_STORED_ERROR: CardBackActionResult = { ok: false, message: 'This device could not store your choice.' }

/**
 * Idempotency keys of purchases that the server has not confirmed yet, by account and card back. A retry uses the same
 * key, so that the player pays only once.
 */
const pendingPurchases = createLocalRecord<Readonly<Record<string, string>>>({
  key: 'velmora304.openCardBackPurchases.v2',
  schema: v.record(v.string(), v.string()),
  initial: () => ({}),
})

/**
 * Id of the card back that the player has equipped on this device, as long as the account does not contain this choice.
 * Empty if there is nothing to save.
 */
const unsyncedCardBackId = createLocalRecord({
  key: 'velmora304.untoldCardBack.v1',
  schema: v.string(),
  initial: () => '',
})

const purchaseId = (userId: string, backId: string) => `${hashAccountId(userId)}|${backId}`

const removePendingPurchase = (id: string) =>
  pendingPurchases.update(({ [id]: _, ...otherPurchases }) => otherPurchases)

/** Buys a card back with the guest's local balance. */
export async function buyCardBackAsGuest(backId: string): Promise<CardBackActionResult> {
  if (!purchaseCosmetic(loadProgressionState(), backId).ok)
    return { ok: false, message: 'Not enough Velmora Coins for this back.' }
  // The card back is stored before the payment, because storage may fail on this device.
  if (!isCardBackOwned(backId) && !unlockCardBackLocally(backId)) return NOT_STORED_ERROR
  progressionActions.unlockItem(backId)
  return chooseCardBack(backId)
}

/** Buys a card back with the account's coins and equips it. */
export async function buyCardBack(userId: string, backId: string, price: number): Promise<CardBackActionResult> {
  const id = purchaseId(userId, backId)
  const key = pendingPurchases.read()[id] ?? cardBackIdempotencyKey(backId)
  pendingPurchases.update((purchases) => ({ ...purchases, [id]: key }))
  const result = await unlockCardBack(backId, price, key)
  if (!result.ok && result.reason === 'network_error') return result
  removePendingPurchase(id)
  if (!result.ok) {
    // Reloads the balance. The purchase may have failed because the coins were already spent in another tab.
    refreshSignedInWallet(userId)
    return result
  }

  if (!isSamePlayer(userId)) return OTHER_PLAYER_ERROR
  progressionActions.grantBundle({ items: [backId] })
  unlockCardBackLocally(backId)
  await chooseCardBack(backId)
  return { ok: true }
}

/**
 * Equips a card back on this device, and saves the choice to the account as soon as possible. A guest's choice waits for
 * the account that the guest may create.
 */
export async function chooseCardBack(backId: string): Promise<CardBackActionResult> {
  if (!equipCardBackLocally(backId)) return NOT_STORED_ERROR
  progressionActions.selectItem(backId)
  if (findSeasonCardBack(backId)) {
    unsyncedCardBackId.clear()
    return { ok: true }
  }
  unsyncedCardBackId.write(backId)
  const { kind } = currentIdentity()
  if (kind === 'guest') return { ok: true }
  const syncResult = identityReady().then(syncEquippedCardBack)
  return kind === 'unknown' ? { ok: true } : syncResult
}

/** Saves the card back that the player has equipped on this device to the account, if this has not happened yet. */
export async function syncEquippedCardBack(): Promise<CardBackActionResult> {
  const backId = unsyncedCardBackId.read()
  if (!backId || currentIdentity().kind !== 'member') return { ok: true }
  const result = await equipCardBack(backId)
  // After a network error or an expired session, the choice stays unsynced, so that it is sent again later.
  const isFinal = result.ok || !['network_error', 'unauthenticated'].includes(result.reason)
  if (isFinal && unsyncedCardBackId.read() === backId) unsyncedCardBackId.clear()
  // The server rejects card backs that were granted as a level reward, because it does not know them. The player can
  // still equip them on this device.
  const isGrantedLocally =
    !result.ok && result.reason === 'not_owned' && loadProgressionState().ownedCardBacks.includes(backId)
  return result.ok || isGrantedLocally ? { ok: true } : result
}

/**
 * Applies the account's owned and equipped card backs to this device, and completes purchases whose response was lost.
 */
export function applyAccountCardBacks(userId: string, listing: Extract<CardBackListing, { ok: true }>): void {
  for (const backId of listing.ownedIds) {
    const id = purchaseId(userId, backId)
    if (!pendingPurchases.read()[id]) continue
    progressionActions.grantBundle({ items: [backId] })
    removePendingPurchase(id)
    refreshSignedInWallet(userId)
  }
  // A new account has no equipped card back, so the one chosen as a guest stays equipped.
  const equippedId = unsyncedCardBackId.read() || listing.equippedId || readActiveCardBackId()
  syncCardBacksKeepingGrants({ ...listing, equippedId }, loadProgressionState())
}
