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

/** Purchases that were asked for and not answered yet, by account and back: the next try is the same purchase. */
const openPurchases = createLocalRecord<Readonly<Record<string, string>>>({
  key: 'velmora304.openCardBackPurchases.v2',
  schema: v.record(v.string(), v.string()),
  initial: () => ({}),
})

/** The back in use while the account has not been told of it; else empty. */
const untoldChoice = createLocalRecord({
  key: 'velmora304.untoldCardBack.v1',
  schema: v.string(),
  initial: () => '',
})

const nameOf = (userId: string, backId: string) => `${accountMark(userId)}|${backId}`

const closePurchase = (name: string) => openPurchases.update(({ [name]: _, ...others }) => others)

/** A guest pays with the one balance there is. */
export async function buyCardBackAsGuest(backId: string): Promise<CardBackOutcome> {
  if (!purchaseCosmetic(loadProgressionState(), backId).ok)
    return { ok: false, message: 'Not enough Velmora Coins for this back.' }
  // Stored before it is paid for: a device may refuse to store anything.
  if (!isCardBackOwned(backId) && !unlockCardBackLocally(backId)) return NOT_STORED
  progressionActions.unlockItem(backId)
  return wearCardBack(backId)
}

/** The account pays, and the new back is worn at once. */
export async function buyCardBack(userId: string, backId: string, price: number): Promise<CardBackOutcome> {
  const name = nameOf(userId, backId)
  const key = openPurchases.read()[name] ?? cardBackIdempotencyKey(backId)
  openPurchases.update((purchases) => ({ ...purchases, [name]: key }))
  const answer = await unlockCardBack(backId, price, key)
  if (!answer.ok && answer.reason === 'network_error') return answer
  closePurchase(name)
  if (!answer.ok) {
    // Another page may have spent the coins.
    refreshSignedInWallet(userId)
    return answer
  }

  progressionActions.grantBundle({ items: [backId] })
  unlockCardBackLocally(backId)
  await wearCardBack(backId)
  return { ok: true }
}

/** Puts the back on the player's cards; an account remembers it for other devices, as soon as it can be told. */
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

/** Tells the account which back was chosen here, if it has not heard of it. */
export async function tellChoice(): Promise<CardBackOutcome> {
  const backId = untoldChoice.read()
  if (!backId || whoPlays().kind !== 'member') return { ok: true }
  const answer = await equipCardBack(backId)
  // A session that has run out may be renewed: the account hears of the choice then.
  const isHeard = answer.ok || !['network_error', 'unauthenticated'].includes(answer.reason)
  if (isHeard && untoldChoice.read() === backId) untoldChoice.clear()
  // The server knows nothing of backs that were a gift for a level.
  const isGift = !answer.ok && answer.reason === 'not_owned' && loadProgressionState().ownedCardBacks.includes(backId)
  return answer.ok || isGift ? { ok: true } : answer
}

/** Takes over what the account owns; a purchase whose answer was lost turns out to have been made. */
export function takeOverListing(userId: string, listing: Extract<CardBackListing, { ok: true }>): void {
  for (const backId of listing.ownedIds) {
    const name = nameOf(userId, backId)
    if (!openPurchases.read()[name]) continue
    progressionActions.grantBundle({ items: [backId] })
    closePurchase(name)
  }
  // A new account has put on no back: the one that its player wore as a guest stays.
  const equippedId = untoldChoice.read() || listing.equippedId || readActiveCardBackId()
  syncCardBacksKeepingGifts({ ...listing, equippedId }, loadProgressionState())
}
