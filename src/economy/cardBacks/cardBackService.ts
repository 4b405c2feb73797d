/*
 * Calls the backend procedures that list, unlock and equip card backs, and turns their replies
 * into typed results. Each call is checked against a schema. A request that fails becomes a
 * request error, while a refusal to unlock or equip is looked up in that procedure's table of
 * messages. Nothing is stored here, so the caller has to apply a result to the device.
 */
import * as v from 'valibot'
import { isCatalogueCardBackId } from '../../cardart/cardBackCatalogue'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { failedRequestError, resultFields, type ShopError, toShopError, wholeNumber } from '../cosmetics/shopErrors'

/**
 * The keys are the reasons that the server may send, and they also form the error type of the
 * unlock result.
 */
const UNLOCK_ERRORS = {
  unauthenticated: 'Sign in to unlock card backs.',
  unknown_back_id: 'This card back is no longer available.',
  price_mismatch: 'Price changed — refresh the catalog and try again.',
  insufficient_balance: 'Not enough Velmora Coins for this back.',
  no_wallet: 'Wallet not initialised — claim your Daily Bonus first.',
} as const

/**
 * The code that syncs the equipped card back compares reasons with not_owned and unauthenticated,
 * so these keys must keep their names.
 */
const EQUIP_ERRORS = {
  unauthenticated: 'Sign in to equip card backs.',
  unknown_back_id: 'This card back is no longer available.',
  not_owned: 'Unlock this back before equipping it.',
  no_profile: 'Profile not found — complete onboarding first.',
} as const

export type CardBackUnlock =
  | {
      readonly ok: true
      readonly reason: 'ok' | 'starter_back_implicit' | 'already_processed'
      readonly coinsBalanceAfter: number
      readonly backId: string
    }
  | ShopError<keyof typeof UNLOCK_ERRORS>

export type CardBackEquip = { readonly ok: true; readonly backId: string } | ShopError<keyof typeof EQUIP_ERRORS>

export type CardBackListing =
  { readonly ok: true; readonly ownedIds: readonly string[]; readonly equippedId: string | null } | ShopError<never>

/**
 * One bad entry does not spoil the listing: ['back_night', 'back_of_2031', 7] becomes
 * ['back_night'] if only the first is in the catalogue. If the owned ids are not a list, they
 * count as empty.
 */
const listingSchema = v.object({
  owned_ids: v.fallback(
    v.pipe(
      v.array(v.unknown()),
      v.transform((ids) => ids.filter(isCatalogueCardBackId)),
    ),
    [],
  ),
  equipped_id: v.pipe(
    v.unknown(),
    v.transform((id) => (isCatalogueCardBackId(id) ? id : null)),
  ),
})

/** Returns an idempotency key for a purchase, which all its retries share. */
export function cardBackIdempotencyKey(backId: string): string {
  // The number fits into eight hexadecimal digits and is padded to that length, so 255 becomes
  // 000000ff.
  const random = Math.floor(Math.random() * 0xffffffff)
  return `cardback:${backId}:${Date.now()}:${random.toString(16).padStart(8, '0')}`
}

/**
 * A retry has to pass the key of the first attempt, because the default creates a new one for each
 * call.
 */
export async function unlockCardBack(
  backId: string,
  expectedPrice: number,
  idempotencyKey = cardBackIdempotencyKey(backId),
  client?: ProcedureClient,
): Promise<CardBackUnlock> {
  const name = 'unlock_card_back_v1'
  const result = await callProcedure(
    name,
    { p_back_id: backId, p_expected_price: expectedPrice, p_idempotency_key: idempotencyKey },
    v.object({ ...resultFields, coins_balance_after: wholeNumber }),
    { client },
  )
  if (!result.ok) return failedRequestError(name, result)
  const { ok, reason, coins_balance_after: coinsBalanceAfter } = result.value
  if (!ok) return toShopError(UNLOCK_ERRORS, reason)
  // A success with an unfamiliar reason still counts as a success, so a completed purchase is not
  // reported as failed.
  const knownReason = reason === 'starter_back_implicit' || reason === 'already_processed' ? reason : 'ok'
  return { ok, reason: knownReason, coinsBalanceAfter, backId }
}

export async function equipCardBack(backId: string, client?: ProcedureClient): Promise<CardBackEquip> {
  const name = 'equip_card_back_v1'
  const result = await callProcedure(name, { p_back_id: backId }, v.object(resultFields), { client })
  if (!result.ok) return failedRequestError(name, result)
  return result.value.ok ? { ok: true, backId } : toShopError(EQUIP_ERRORS, result.value.reason)
}

export async function getMyCardBacks(client?: ProcedureClient): Promise<CardBackListing> {
  const name = 'get_my_card_backs'
  const result = await callProcedure(name, {}, listingSchema, { client })
  if (!result.ok) return failedRequestError(name, result)
  return { ok: true, ownedIds: result.value.owned_ids, equippedId: result.value.equipped_id }
}
