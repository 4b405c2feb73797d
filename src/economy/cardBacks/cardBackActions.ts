import * as v from 'valibot'
import { accountMark } from '../../accounts/session/accountMark'
import { whoIsKnown, whoPlays } from '../../accounts/session/whoPlays'
import {
  equipCardBackLocally,
  isCardBackOwned,
  readActiveCardBackId,
  unlockCardBackLocally,
} from '../../cardart/cardBackStore'
import { findSeasonCardBack } from '../../cardart/seasonCardBacks'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { purchaseCosmetic } from '../progression/cosmeticOwnership'
import { syncCardBacksKeepingGifts } from '../progression/giftedCardBacks'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { type CardBackListing, cardBackIdempotencyKey, equipCardBack, unlockCardBack } from './cardBackService'

export type CardBackOutcome = { readonly ok: true } | { readonly ok: false; readonly message: string }

const NOT_STORED: CardBackOutcome = { ok: false, message: 'This device could not store your choice.' }

/**
 * Idempotency keys of purchases without a response yet, by account and card back. A retry uses the same key, so that it
 * is paid only once.
 */
const openPurchases = createLocalRecord<Readonly<Record<string, string>>>({
  key: 'velmora304.openCardBackPurchases.v2',
  schema: v.record(v.string(), v.string()),
  initial: () => ({}),
})

/** Id of a chosen card back that is not saved to the account yet; otherwise empty. */
const untoldChoice = createLocalRecord({
  key: 'velmora304.untoldCardBack.v1',
  schema: v.string(),
  initial: () => '',
})

const nameOf = (userId: string, backId: string) => `${accountMark(userId)}|${backId}`

const closePurchase = (name: string) => openPurchases.update(({ [name]: _, ...others }) => others)

/** Buys a card back with the guest's local balance. */
export async function buyCardBackAsGuest(backId: string): Promise<CardBackOutcome> {
  if (!purchaseCosmetic(loadProgressionState(), backId).ok)
    return { ok: false, message: 'Not enough Velmora Coins for this back.' }
  // The card back is stored before the payment, because storage may fail on this device.
  if (!isCardBackOwned(backId) && !unlockCardBackLocally(backId)) return NOT_STORED
  progressionActions.unlockItem(backId)
  return wearCardBack(backId)
}

/** Buys a card back with the account's coins and equips it. */
export async function buyCardBack(userId: string, backId: string, price: number): Promise<CardBackOutcome> {
  const name = nameOf(userId, backId)
  const key = openPurchases.read()[name] ?? cardBackIdempotencyKey(backId)
  openPurchases.update((purchases) => ({ ...purchases, [name]: key }))
  const answer = await unlockCardBack(backId, price, key)
  if (!answer.ok && answer.reason === 'network_error') return answer
  closePurchase(name)
  if (!answer.ok) {
    // The purchase may have failed because another page has spent the coins.
    refreshSignedInWallet(userId)
    return answer
  }

  progressionActions.grantBundle({ items: [backId] })
  unlockCardBackLocally(backId)
  await wearCardBack(backId)
  return { ok: true }
}

/** Equips a card back on this device, and saves the choice to the account as soon as possible. */
export async function wearCardBack(backId: string): Promise<CardBackOutcome> {
  if (!equipCardBackLocally(backId)) return NOT_STORED
  progressionActions.selectItem(backId)
  const { kind } = whoPlays()
  if (kind === 'guest' || findSeasonCardBack(backId)) {
    untoldChoice.clear()
    return { ok: true }
  }
  untoldChoice.write(backId)
  const told = whoIsKnown().then(tellChoice)
  return kind === 'unknown' ? { ok: true } : told
}

/** Saves an unsynced choice to the account. */
export async function tellChoice(): Promise<CardBackOutcome> {
  const backId = untoldChoice.read()
  if (!backId || whoPlays().kind !== 'member') return { ok: true }
  const answer = await equipCardBack(backId)
  // A choice stays unsynced after a network error or an expired session, because both can recover.
  const isHeard = answer.ok || !['network_error', 'unauthenticated'].includes(answer.reason)
  if (isHeard && untoldChoice.read() === backId) untoldChoice.clear()
  // Card backs granted as a level reward can be equipped, although the server does not know them.
  const isGift = !answer.ok && answer.reason === 'not_owned' && loadProgressionState().ownedCardBacks.includes(backId)
  return answer.ok || isGift ? { ok: true } : answer
}

/**
 * Applies the account's owned and equipped card backs to this device, and completes purchases whose response was lost.
 */
export function takeOverListing(userId: string, listing: Extract<CardBackListing, { ok: true }>): void {
  for (const backId of listing.ownedIds) {
    const name = nameOf(userId, backId)
    if (!openPurchases.read()[name]) continue
    progressionActions.grantBundle({ items: [backId] })
    closePurchase(name)
  }
  // A new account has no equipped card back, so the one chosen as a guest stays equipped.
  const equippedId = untoldChoice.read() || listing.equippedId || readActiveCardBackId()
  syncCardBacksKeepingGifts({ ...listing, equippedId }, loadProgressionState())
}
