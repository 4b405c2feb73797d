import { portraitArchetypeFor } from '../../cardart/portraits/portraitArchetype'
import { type SuitLetter, toSuitLetter } from '../../cardart/suitLetters'
import type { SeatId } from '../../engine/rules/seats'
import type { CardView, TABLE_PHASE, TableTeamScore, TableView } from '../../engine/view/tableView'
import { SEAT_ANCHORS, type TablePoint, TRICK_SLOTS } from '../stage/tableGeometry'
import { pickBotQuip, shouldBotReact } from './botQuips'

/** The centre of the local player's hand on the artboard. A revealed trump card that was not played moves there. */
const LOCAL_HAND_TARGET: TablePoint = { x: 466, y: 263 }

export interface TrumpRevealFlight {
  readonly card: CardView
  readonly to: TablePoint
  readonly kind: 'to-trick' | 'to-hand'
}

/**
 * The state of the table's animations. An animation starts when its `count` is incremented. Its component determines
 * how long it runs.
 */
export interface TableTransitions {
  readonly phase: TABLE_PHASE | null
  readonly isTrumpRevealed: boolean
  /** True once the players have been introduced at the start of the match. */
  readonly hasMatchBegun: boolean
  readonly opening: { readonly count: number; readonly isMatchBegin: boolean }
  readonly reveal: {
    readonly count: number
    readonly suit: SuitLetter | null
    readonly flight: TrumpRevealFlight | null
  }
  /** The bots' comments by seat, at most one per seat and trick. */
  readonly quips: Readonly<Partial<Record<SeatId, { readonly text: string; readonly count: number }>>>
  readonly commentedTricks: readonly string[]
}

export const NO_TRANSITIONS: TableTransitions = {
  phase: null,
  isTrumpRevealed: false,
  hasMatchBegun: false,
  opening: { count: 0, isMatchBegin: false },
  reveal: { count: 0, suit: null, flight: null },
  quips: {},
  commentedTricks: [],
}

/** Returns the animations for a new view. If none starts, the result is the same object as `before`. */
export function nextTransitions(before: TableTransitions, view: TableView): TableTransitions {
  return trickTransitions(trumpTransitions(phaseTransitions(before, view), view), view)
}

const isUnplayed = ({ handPoints, matchPoints }: TableTeamScore) => !handPoints && !matchPoints

function phaseTransitions(before: TableTransitions, { phase, score }: TableView): TableTransitions {
  if (phase === before.phase) return before
  if (phase === 'MATCH_END') return { ...before, phase, hasMatchBegun: false }
  if (phase !== 'DEAL_FIRST_4') return { ...before, phase }
  const isMatchBegin = !before.hasMatchBegun && isUnplayed(score.teamA) && isUnplayed(score.teamB)
  return {
    ...before,
    phase,
    hasMatchBegun: before.hasMatchBegun || isMatchBegin,
    opening: { count: before.opening.count + 1, isMatchBegin },
  }
}

function trumpTransitions(before: TableTransitions, view: TableView): TableTransitions {
  const { trump } = view
  const isTrumpRevealed = trump?.revealed ?? false
  if (isTrumpRevealed === before.isTrumpRevealed) return before
  const { count } = before.reveal
  const reveal =
    isTrumpRevealed && trump?.card
      ? { count: count + 1, suit: toSuitLetter(trump.card.suit), flight: flightStart(trump.card, trump.owner, view) }
      : { count, suit: null, flight: null }
  return { ...before, isTrumpRevealed, reveal }
}

function flightStart(card: CardView, ownerId: SeatId, { seats, trick }: TableView): TrumpRevealFlight | null {
  const owner = seats.find((seat) => seat.id === ownerId)
  if (!owner) return null
  if (trick.some((playedCard) => playedCard.ownerId === ownerId && playedCard.card.id === card.id)) {
    return { card, to: TRICK_SLOTS[owner.position], kind: 'to-trick' }
  }
  return { card, to: owner.isLocalPlayer ? LOCAL_HAND_TARGET : SEAT_ANCHORS[owner.position], kind: 'to-hand' }
}

function trickTransitions(before: TableTransitions, { phase, seats, trickWinner }: TableView): TableTransitions {
  if (phase !== 'TRICK_PAUSE' || !trickWinner) return before
  const { id, trickNumber } = trickWinner
  const key = id + trickNumber
  const winner = seats.find((seat) => seat.id === id)
  if (!winner?.isBot || before.commentedTricks.includes(key)) return before
  const occasion = [portraitArchetypeFor(winner.name), 'trick_won', id, trickNumber] as const
  const text = shouldBotReact(...occasion) ? pickBotQuip(...occasion) : ''
  if (!text) return before
  const quipped = [...before.commentedTricks, key]
  return { ...before, commentedTricks: quipped, quips: { ...before.quips, [id]: { text, count: quipped.length } } }
}
