import { CARD_POINTS, RANK_ORDER } from '../rules/cards'
import type { CardView, TablePosition, TableView } from '../view/tableView'

export const PRACTICE_TIPS = {
  follow_suit_required: 'Follow the led suit if you have it.',
  free_to_play_any: 'You do not have the led suit, so you may play any legal card.',
  card_not_playable: 'This card is not playable right now.',
  trump_still_closed: 'Trump is still closed.',
  your_team_needs_bid_target: 'Your team needs the bid target to win this hand.',
  non_bidding_team_requirement_depends_on_bid: 'The non-bidding team requirement depends on the final bid.',
  pass_only_when_optional: 'Pass is available only when bidding is optional.',
} as const
export type PracticeTipKey = keyof typeof PRACTICE_TIPS

export const PRACTICE_CARD_POINTS = RANK_ORDER.map((rank) => ({ rank, points: CARD_POINTS[rank] }))

export function isPracticeTipKey(key: unknown): key is PracticeTipKey {
  return typeof key === 'string' && Object.hasOwn(PRACTICE_TIPS, key)
}

/** The led suit, the player's hand and the current trick, for a player whose team defends against the bid. */
type DefenderView = Pick<TableView, 'ledSuit'> & {
  readonly hand: readonly Pick<CardView, 'suit'>[]
  readonly trick: readonly { readonly position?: TablePosition; readonly card: Pick<CardView, 'suit'> }[]
}

/**
 * Returns the tip for a phase of a local match, or null if the phase has none. `defenderView` is set if the player's
 * team defends against the bid. The tip then says how to follow suit.
 */
export function practiceTipFor(phase: string, defenderView: DefenderView | null = null): PracticeTipKey | null {
  switch (phase) {
    case 'PLAYING':
    case 'TRICK_PAUSE':
      return defenderView ? defenderTip(defenderView) : 'your_team_needs_bid_target'
    case 'OPEN_CLOSED_DECISION':
      return 'trump_still_closed'
    case 'HIGH_ASK_INITIAL':
    case 'HIGH_ASK_COUNTER':
      return 'non_bidding_team_requirement_depends_on_bid'
    case 'FIRST_OUTBID':
      return 'pass_only_when_optional'
    default:
      return null
  }
}

function defenderTip({ ledSuit, hand, trick }: DefenderView): PracticeTipKey {
  const playedCards = trick.filter(({ position }) => position === 'bottom').map(({ card }) => card)
  const isVoid = ledSuit !== null && [...hand, ...playedCards].every((card) => card.suit !== ledSuit)
  return isVoid ? 'free_to_play_any' : 'follow_suit_required'
}
