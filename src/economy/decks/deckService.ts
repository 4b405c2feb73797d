import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { isCatalogueDeckId } from '../catalogues/deckCatalogue'
import { failedRequestError, resultFields, type ShopError, toShopError, wholeNumber } from '../cosmetics/shopErrors'

const ERROR_TEXTS = {
  unknown_deck_id: 'This deck is no longer available.',
  price_mismatch: 'Price changed — refresh the page and try again.',
  insufficient_balance: 'Not enough Velmora Coins for this deck.',
} as const

export type DeckPurchaseResult = { readonly ok: true; readonly coins: number } | ShopError<keyof typeof ERROR_TEXTS>

/** Buys a deck with the account's coins. The account pays only once, even if the request is repeated. */
export async function unlockDeck(deckId: string, expectedPrice: number): Promise<DeckPurchaseResult> {
  const name = 'unlock_deck_v1'
  const result = await callProcedure(
    name,
    { p_deck_id: deckId, p_expected_price: expectedPrice },
    v.object({ ...resultFields, coins_balance_after: wholeNumber }),
  )
  if (!result.ok) return failedRequestError(name, result)
  const { ok, reason, coins_balance_after: coins } = result.value
  return ok ? { ok, coins } : toShopError(ERROR_TEXTS, reason)
}

/** Returns the decks that the account owns, or an empty list if the request fails. */
export async function getMyDecks(): Promise<readonly string[]> {
  const result = await callProcedure('get_my_decks_v1', {}, v.object({ owned_ids: v.array(v.unknown()) }))
  return result.ok ? result.value.owned_ids.filter(isCatalogueDeckId) : []
}
