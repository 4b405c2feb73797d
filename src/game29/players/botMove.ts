import type { KestaniAction } from '../match/match'
import { type KestaniMatchState, playerAt } from '../match/matchState'
import type { SeatId } from '../rules/seats'
import { chooseKestaniBid } from './bidding'
import { chooseKestani29Play } from './play'
import { chooseTrumpCard } from './trump'

/** Returns the action of a bot whose turn it is. Bots never ask for the trump to be revealed. */
export function botMove(state: KestaniMatchState, seat: SeatId): KestaniAction {
  const player = playerAt(state, seat)
  const tier = player?.botTier ?? 'Pro'
  switch (state.phase) {
    case 'BIDDING_PHASE_1':
    case 'BIDDING_PHASE_2': {
      const bid = chooseKestaniBid(state, seat, tier)
      return bid.kind === 'BID'
        ? { type: 'PLACE_BID', bidder: seat, value: bid.value }
        : { type: 'PASS_BID', bidder: seat }
    }
    case 'TRUMP_SELECTION':
    case 'TRUMP_RESELECTION':
      return { type: 'SELECT_TRUMP_CARD', bidder: seat, card: chooseTrumpCard(player?.hand ?? []), mode: 'HIDDEN' }
    default:
      return { type: 'PLAY_CARD', player: seat, ...chooseKestani29Play(state, seat, tier) }
  }
}
