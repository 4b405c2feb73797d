/*
 * Lays what changes between snapshots over a table view that is already built: the unconfirmed
 * bid, the playable cards, the trump announcement and the countdowns. `applyRoomTableOverlay`
 * copies the view and replaces fields without changing its input, so it can run again on the same
 * `state` with a later time. Bidding rights, card legality and the phase's timer come from
 * imported helpers, which are fed from the snapshots. View, snapshots and seat must belong
 * together, because cards are taken from the view while the rules are read from the snapshots.
 */
import { secondsUntil } from '../match/matchDraft'
import type { SeatId } from '../rules/seats'
import type { TrumpState } from '../rules/trick'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../wire/roomSnapshots'
import { roomBidTurn } from './roomBidding'
import { isCardPlayableForSeat } from './roomCardPlay'
import { roomPhaseTimer } from './roomPhaseTimer'
import { ownPrivateSnapshot } from './roomTableView'
import type { CardView, TableRevealCeremony, TableView } from './tableView'

export interface RoomOverlayInput {
  /** The table as returned by `buildTableViewFromSnapshot`. */
  readonly state: TableView
  readonly publicSnapshot: RoomPublicSnapshot
  readonly privateSnapshot: RoomPrivateSnapshot | null
  readonly mySeat: SeatId
  /** The bid value that the player has selected but not confirmed. */
  readonly selectedBidValue: number | null
  readonly pendingTrumpCardId: string | null
  /** True while the match pauses to show which suit is trump. */
  readonly revealCeremonyActive: boolean
  readonly nowMs?: number
}

/** Returns the table with the player's unconfirmed selection and the current countdowns. */
export function applyRoomTableOverlay(input: RoomOverlayInput): TableView {
  const { state, publicSnapshot: snapshot, mySeat, selectedBidValue, pendingTrumpCardId } = input
  const ownSnapshot = ownPrivateSnapshot(input.privateSnapshot, mySeat)
  // Without `mayAct` the bid values are emptied. New trump candidates also need a selected value,
  // so the player picks the value first and the card second.
  const { mayAct, canPass } = roomBidTurn(snapshot, mySeat)
  // An id that is not in the hand finds nothing, and the spread below then adds no `pickedTrump`.
  const pickedTrump = ownSnapshot && state.hand.find((card) => card.id === pendingTrumpCardId)
  return {
    ...state,
    hand: snapshot.phase === 'PLAYING' ? playableHand(state.hand, snapshot, ownSnapshot, mySeat) : state.hand,
    legalBidValues: mayAct ? state.legalBidValues : [],
    trumpPickCandidates:
      ownSnapshot && selectedBidValue !== null && mayAct ? [...state.hand] : state.trumpPickCandidates,
    bidUI: {
      isLocalActive: mayAct,
      canPass,
      ...(selectedBidValue !== null && { selectedValue: selectedBidValue }),
      ...(pickedTrump && { pickedTrump }),
    },
    revealCeremony: input.revealCeremonyActive ? ceremony(snapshot) : null,
    ...timers(state, snapshot, input.nowMs ?? Date.now()),
  }
}

/**
 * Returns what this player knows about the trump. If the player does not know the suit, `suit` is a placeholder that
 * has no effect on the player's legal cards.
 */
function trumpKnownToPlayer(
  snapshot: RoomPublicSnapshot,
  ownSnapshot: RoomPrivateSnapshot | null,
  mySeat: SeatId,
): TrumpState | null {
  const { trumpOwner, trumpMode, trumpSuit, trumpRevealed = false } = snapshot
  if (!trumpOwner || !trumpMode) return null
  const ownSuit = trumpOwner === mySeat ? ownSnapshot?.closedTrumpCard?.suit : undefined
  // `trumpSuit` counts only after the reveal; until then the suit can come only from the owner's
  // own closed card.
  const suit = (trumpRevealed ? trumpSuit : ownSuit) ?? 'spades'
  return { owner: trumpOwner, suit, mode: trumpMode, revealed: trumpRevealed }
}

function playableHand(
  hand: readonly CardView[],
  snapshot: RoomPublicSnapshot,
  ownSnapshot: RoomPrivateSnapshot | null,
  mySeat: SeatId,
): CardView[] {
  const { currentTrick, dealer, trickClearDeadlineMs } = snapshot
  const trump = trumpKnownToPlayer(snapshot, ownSnapshot, mySeat)
  const isLocked = trump?.owner === mySeat && !trump.revealed
  // While `trickClearDeadlineMs` is set, it is nobody's turn, even if `currentTrick.turn` already
  // names this seat. A first card that arrives without its face gives a null `ledSuit`, just like
  // an empty trick.
  const context = {
    mySeat,
    hand,
    isMyTurn: !trickClearDeadlineMs && currentTrick?.turn === mySeat,
    trick: currentTrick
      ? { ledSuit: currentTrick.playedCards[0]?.card?.suit ?? null, trickNumber: currentTrick.trickNumber }
      : null,
    dealer: dealer ?? mySeat,
    trump,
    lockedTrumpCardId: isLocked ? (ownSnapshot?.closedTrumpCard?.id ?? null) : null,
  }
  return hand.map((card) => ({ ...card, legalToPlay: isCardPlayableForSeat(card, context) }))
}

function ceremony({
  trumpRevealed,
  trumpSuit,
  completedTrickCount = 0,
}: RoomPublicSnapshot): TableRevealCeremony | null {
  // Seven completed tricks mean that the eighth and last one is being played.
  return trumpRevealed && trumpSuit ? { suit: trumpSuit, isFinalTrick: completedTrickCount >= 7 } : null
}

function timers(state: TableView, snapshot: RoomPublicSnapshot, nowMs: number): Partial<TableView> {
  const timer = roomPhaseTimer(snapshot)
  if (!timer) return {}
  const { totalSec, ringScope } = timer
  // A deadline further away than the timer's full length is cut: 20 s left on a 13 s timer shows
  // 13, so the ring fraction never exceeds 1.
  const secondsLeft = Math.min(totalSec, secondsUntil(timer.deadlineMs, nowMs))
  // A timer of length 0 shows a full ring instead of dividing by zero.
  const seatsWithTimer = { timerRemaining01: totalSec > 0 ? secondsLeft / totalSec : 1, timerSeconds: secondsLeft }
  return {
    seats: state.seats.map((seat) => {
      // The scope is 'all-active', a single seat id, or a value such as 'none' that matches no
      // seat.
      const isTimerRunning = ringScope === 'all-active' ? seat.isActive : ringScope === seat.id
      return isTimerRunning ? { ...seat, ...seatsWithTimer } : seat
    }),
    phaseTimerSeconds: secondsLeft,
    phaseTimerTotal: totalSec,
  }
}
