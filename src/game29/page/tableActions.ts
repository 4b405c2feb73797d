import type { LocalDriver } from '../../table/match/localDriver'
import type { PacedState } from '../../table/match/pacedGame'
import type { KestaniAction } from '../match/match'
import { handAt, type KestaniMatchState } from '../match/matchState'
import { activeKestaniSeat, mustPlayClosed } from '../match/turns'
import { chooseTrumpCard } from '../players/trump'
import { kestaniOpenTrumpAllowed } from '../rules/bids'
import type { KestaniPageHandlers } from '../view/tableHandlers'
import type { KestaniMove, KestaniTable } from './kestaniTable'

export type KestaniDriver = LocalDriver<PacedState<KestaniTable>, { readonly kind: 'move'; readonly move: KestaniMove }>

/** True if the local player has won the bidding and may choose to show the trump card to all players. */
export function mayOpenTrump({ dealer, humanSeat, currentBid }: KestaniMatchState): boolean {
  if (currentBid?.bidder !== humanSeat) return false
  const { value: finalBid, phase } = currentBid
  return kestaniOpenTrumpAllowed({ dealer, finalBidder: humanSeat, finalBid, phase })
}

const isPickingTrump = ({ phase, currentBid, humanSeat }: KestaniMatchState) =>
  (phase === 'TRUMP_SELECTION' || phase === 'TRUMP_RESELECTION') && currentBid?.bidder === humanSeat

/**
 * Returns the handlers for the player's taps. Each handler reads the current match when it is called, and not when it
 * was created.
 */
export function tableActions(driver: KestaniDriver): Omit<KestaniPageHandlers, 'onExitToLobby'> {
  const table = () => driver.read().state.game
  const move = (move: KestaniMove) => void (table().scene === null && driver.send({ kind: 'move', move }))
  const act = (action: KestaniAction) => {
    const { match } = table()
    // A quick second tap can come before the result of the first one is rendered. It is ignored unless the player is
    // still active.
    if (activeKestaniSeat(match) === match.humanSeat) move({ kind: 'act', action })
  }
  return {
    onSelectBidValue: (value) => move({ kind: 'selectBid', value }),
    onPlaceBid(requestedValue) {
      const { match, selectedBid } = table()
      const value = requestedValue === -1 ? selectedBid : requestedValue
      if (value !== null) act({ type: 'PLACE_BID', bidder: match.humanSeat, value })
    },
    onPassBid: () => act({ type: 'PASS_BID', bidder: table().match.humanSeat }),
    onSelectTrumpCard: (cardId) => move({ kind: 'selectTrump', cardId }),
    onChooseOpenClosed(choice) {
      const { match, selectedTrumpId } = table()
      if (!isPickingTrump(match)) return
      const hand = handAt(match, match.humanSeat)
      const card = hand.find(({ id }) => id === selectedTrumpId) ?? chooseTrumpCard(hand)
      const mode = choice === 'OPEN' && mayOpenTrump(match) ? 'OPEN' : 'HIDDEN'
      act({ type: 'SELECT_TRUMP_CARD', bidder: match.humanSeat, card, mode })
    },
    onPlayCard(cardId) {
      const { match } = table()
      const player = match.humanSeat
      const card = handAt(match, player).find(({ id }) => id === cardId)
      if (match.phase === 'PLAYING' && card)
        act({ type: 'PLAY_CARD', player, card, playClosed: mustPlayClosed(match, player) })
    },
    onSkipTrickPause() {},
    onSkipScorecard() {
      if (table().match.phase === 'HAND_RESOLVED') move({ kind: 'act', action: { type: 'ADVANCE_AFTER_HAND' } })
    },
  }
}
