import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { isCatalogueDeckId } from '../catalogues/deckCatalogue'
import { lost, type Refusal, refused, verdict, wholeNumber } from '../cosmetics/shopAnswers'

const REFUSALS = {
  unknown_deck_id: 'This deck is no longer available.',
  price_mismatch: 'Price changed — refresh the page and try again.',
  insufficient_balance: 'Not enough Velmora Coins for this deck.',
} as const

export type DeckSale = { readonly ok: true; readonly coins: number } | Refusal<keyof typeof REFUSALS>

/** Buys a deck with the account's coins. Repeated requests are paid only once. */
export async function unlockDeck(deckId: string, expectedPrice: number): Promise<DeckSale> {
  const name = 'unlock_deck_v1'
  const answer = await callProcedure(
    name,
    { p_deck_id: deckId, p_expected_price: expectedPrice },
    v.object({ ...verdict, coins_balance_after: wholeNumber }),
  )
  if (!answer.ok) return lost(name, answer)
  const { ok, reason, coins_balance_after: coins } = answer.value
  return ok ? { ok, coins } : refused(REFUSALS, reason)
}

/** Returns the decks that the account owns, or an empty list if the request fails. */
export async function getMyDecks(): Promise<readonly string[]> {
  const answer = await callProcedure('get_my_decks_v1', {}, v.object({ owned_ids: v.array(v.unknown()) }))
  return answer.ok ? answer.value.owned_ids.filter(isCatalogueDeckId) : []
}
