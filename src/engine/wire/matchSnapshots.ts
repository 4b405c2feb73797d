/*
 * Converts the match state of the engine into what the seats of an online table receive.
 * `publicMatchFields` produces the part for everyone as a JSON fragment, and `privateMatchState`
 * the part for a single seat. Secrets are withheld on the public path, where a hidden trump suit
 * and face-down cards are left out, and the private path returns to a seat what it may know. The
 * one thing kept between calls is `jsonCache`, which relies on past bids and tricks never being
 * changed in place.
 */
import { biddingWindowOf } from '../match/biddingRights'
import type { MatchState, MatchTrick } from '../match/matchState'
import { highestBid } from '../match/scoring'
import type { Card } from '../rules/cards'
import { firstAskerAfter, otherTeam, type SeatId, TEAM_OF_SEAT, teamIdOf, teamIdOfSeat } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import { trumpOwnerPrivatePeeks } from '../rules/trumpOwnerPrivatePeeks'
import { trickVisibility } from '../view/cardView'
import {
  INVALID_HAND_WIRE_TYPE,
  type ROOM_PHASE,
  type RoomAskWindow,
  type RoomCompletedTrick,
  type RoomPlayedCard,
  type RoomPrivateSnapshot,
  type RoomPublicSnapshot,
  type RoomTrick,
} from './roomSnapshots'

/**
 * The public state of a match, without the fields that are added elsewhere: the room adds the ids and the players, and
 * `publicMatchFields` adds the cached bidding history and tricks.
 */
type PublicMatchState = Omit<
  RoomPublicSnapshot,
  'roomId' | 'hostPlayerId' | 'revision' | 'players' | 'askHistory' | 'completedTricks'
>

/**
 * Several engine phases share one room phase, so the page tells them apart by other fields, such
 * as `askTimingWindow` or `openTrumpDecisionDeadlineMs`. Read this through `phaseOf`, because an
 * abandoned match ignores the table.
 */
const ROOM_PHASE_OF_MATCH: Readonly<Record<MatchState['phase'], ROOM_PHASE>> = {
  DEAL_FIRST_4: 'FIRST_ASKING',
  FIRST_ASK_OPEN: 'FIRST_ASKING',
  FIRST_OUTBID: 'FIRST_ASKING',
  DEAL_REMAINING_4: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK_INITIAL: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK_COUNTER: 'FIRST_ASKING_COMPLETE',
  OPEN_CLOSED_DECISION: 'FIRST_ASKING_COMPLETE',
  PLAYING: 'PLAYING',
  TRICK_PAUSE: 'PLAYING',
  SCORECARD: 'CLOSED',
  INVALID_D1: 'INVALID_HAND',
  INVALID_D2: 'INVALID_HAND',
  INVALID_D3: 'INVALID_HAND',
  INVALID_D4: 'INVALID_HAND',
  INVALID_D5: 'INVALID_HAND',
}

/**
 * The JSON of past bids and tricks. They are the longest part of the state and never change, so their JSON is created
 * only once.
 */
const jsonCache = new WeakMap<object, string>()

/**
 * The key is the identity of the object, and `read` runs only on a miss. A new bid must therefore
 * arrive as a new `bidHistory` array; pushing to the old one would keep sending the old JSON. For
 * one object, `read` must give the same result on every call.
 */
function cachedJson(pastEvents: object, read: () => unknown = () => pastEvents): string {
  const text = jsonCache.get(pastEvents) ?? JSON.stringify(read())
  jsonCache.set(pastEvents, text)
  return text
}

/**
 * Uses the `trumpKnown` stored with the trick, not the current trump state. A card hidden in an
 * early trick thus stays hidden when the trump is revealed later, which also keeps the cached JSON
 * valid.
 */
function completedTrick(match: Readonly<MatchState>, trick: MatchTrick, handIsOver: boolean): RoomCompletedTrick {
  const { winner, cards, trumpKnown } = trick
  return { winner, playedCards: cards.map((play) => playedCard(match, play, trumpKnown, handIsOver)) }
}

/** Returns the public state of a running match as the fields of a JSON object, without braces. */
export function publicMatchFields(match: Readonly<MatchState>): string {
  const { bidHistory, completedTricks } = match
  // A closed hand shows its face-down cards, so it bypasses the cache, whose texts were made with
  // `handIsOver` false. Without any tricks, both branches give `[]`.
  const tricks =
    phaseOf(match) === 'CLOSED'
      ? JSON.stringify(completedTricks.map((trick) => completedTrick(match, trick, true)))
      : `[${completedTricks.map((trick) => cachedJson(trick, () => completedTrick(match, trick, false))).join()}]`
  const currentFields = JSON.stringify(publicMatchState(match))
  // `phase` is never undefined, so text always follows the last comma. The caller adds the braces
  // and its own fields.
  return `"askHistory":${cachedJson(bidHistory)},"completedTricks":${tricks},${currentFields.slice(1, -1)}`
}

function phaseOf({ ending, phase }: Readonly<MatchState>): ROOM_PHASE {
  return ending === 'abandoned' ? 'CLOSED' : ROOM_PHASE_OF_MATCH[phase]
}

/**
 * Fields set to undefined vanish in `JSON.stringify`, which is how optional fields are left out.
 * `|| undefined` does the same for false and null.
 */
function publicMatchState(match: Readonly<MatchState>): PublicMatchState {
  const { lifelines, clock, invalidHand, handResult } = match
  const phase = phaseOf(match)
  const currentBid = highestBid(match)
  // A stopped clock has no deadline to announce, so the bidding window, the trump decision and the
  // turn timeout all disappear with it.
  const deadlineMs = clock && clock.stoppedAtMs === null ? clock.endsAtMs : null
  return {
    phase,
    handNumber: match.handNumber,
    actionEpoch: match.actionEpoch,
    abandoned: match.ending === 'abandoned' || undefined,
    dealer: match.dealer,
    askTimingWindow: publicBiddingWindow(match, deadlineMs),
    currentBid: currentBid
      ? { playerId: currentBid.player, value: currentBid.value, teamId: teamIdOfSeat(currentBid.player) }
      : undefined,
    ...finalBidAndTrump(match),
    trumpRevealPauseUntilMs: match.ceremonyEndsAtMs ?? undefined,
    openTrumpDecisionDeadlineMs: (match.phase === 'OPEN_CLOSED_DECISION' && deadlineMs) || undefined,
    currentTrick: phase === 'PLAYING' ? currentTrick(match) : undefined,
    completedTrickCount: match.completedTricks.length,
    trickClearDeadlineMs: match.trickClearsAtMs ?? undefined,
    turnTimeout:
      match.phase === 'PLAYING' && deadlineMs ? { deadlineMs, expectedPlayerId: match.activePlayer } : undefined,
    matchScore: { TeamA: lifelines.A, TeamB: lifelines.B },
    scorecardDeadlineMs: match.scorecardEndsAtMs ?? undefined,
    invalidHandDeadlineMs: invalidHand?.endsAtMs,
    invalidHandInfo: invalidHand ? { type: INVALID_HAND_WIRE_TYPE[invalidHand.kind] } : undefined,
    trumpOpeningNotice: match.trumpNotice ?? undefined,
    bidResultNotice: match.bidNotice ?? undefined,
    handResult: handResult
      ? {
          winnerTeam: teamIdOf(handResult.winner),
          points: { TeamA: handResult.askA, TeamB: handResult.askB },
          endedEarly: handResult.endedEarly,
        }
      : undefined,
  }
}

function publicBiddingWindow(match: Readonly<MatchState>, deadlineMs: number | null): RoomAskWindow | undefined {
  const phase = match.biddingClosed ? null : biddingWindowOf(match.phase)
  // `biddingClosed` wins over the phase: the window is gone even if the phase would still have
  // one.
  if (!phase || deadlineMs === null) return undefined
  const highest = highestBid(match)
  const team = highest ? otherTeam(TEAM_OF_SEAT[highest.player]) : TEAM_OF_SEAT[firstAskerAfter(match.dealer)]
  return { phase, deadlineMs, askingTeam: teamIdOf(team) }
}

/**
 * Until the trump is set, all these fields are missing together. The suit stays out until the
 * reveal, even for the owner, who gets the card through `privateMatchState`.
 */
function finalBidAndTrump(match: Readonly<MatchState>): Partial<PublicMatchState> {
  const { trump } = match
  if (!trump) return {}
  return {
    askingWinner: trump.owner,
    finalBidder: trump.owner,
    finalBidValue: highestBid(match)?.value,
    finalBidTeam: teamIdOfSeat(trump.owner),
    trumpOwner: trump.owner,
    trumpMode: trump.mode === 'OPEN' ? 'OPEN' : 'HIDDEN',
    trumpSuit: trump.revealed ? trump.card.suit : undefined,
    trumpRevealed: trump.revealed,
  }
}

/**
 * With three completed tricks, the number is 4, or still 3 while the third is being collected. On
 * an empty table, the active player is the leader.
 */
function currentTrick(match: Readonly<MatchState>): RoomTrick {
  const { trick, collecting, completedTricks, activePlayer, trump } = match
  return {
    // `completedTricks` already contains a won trick that is still visible on the table.
    trickNumber: completedTricks.length + (collecting ? 0 : 1),
    leader: trick[0]?.player ?? activePlayer,
    turn: activePlayer,
    playedCards: trick.map((play) => playedCard(match, play, trump?.revealed ?? false, false)),
  }
}

/**
 * Returns a played card for the public state. A face-down card has no rank and suit, unless it revealed the trump or
 * the hand is over.
 */
function playedCard(
  { trump }: Readonly<MatchState>,
  { card, player, closed }: TrickPlay,
  trumpKnown: boolean,
  handIsOver: boolean,
): RoomPlayedCard {
  if (!closed) return { playerId: player, card }
  // If hearts are trump and `trumpKnown` is true, a face-down heart is shown and flagged, while a
  // face-down club stays hidden until the hand is over and then appears without the flag.
  const revealsTrump = trumpKnown && card.suit === trump?.card.suit
  return {
    playerId: player,
    closed: true,
    ...((revealsTrump || handIsOver) && { card }),
    ...(revealsTrump && { closedRevealedTrump: true }),
  }
}

/**
 * Returns the seat's trump card, which is sent separately from its hand: the hidden trump card, or during the bidding
 * the card that the seat has offered as trump.
 */
function separateTrumpCard({ trump, offeredTrumpCards: offers }: Readonly<MatchState>, seat: SeatId): Card | undefined {
  if (!trump) return offers[seat]
  // Once the trump is set, offers no longer count, so the cards of the other bidders return to
  // their hands. After the reveal, the owner's card does too.
  return trump.owner === seat && !trump.revealed ? trump.card : undefined
}

export function privateMatchState(match: Readonly<MatchState>, seat: SeatId): RoomPrivateSnapshot {
  const { trump, hands } = match
  const separateCard = separateTrumpCard(match, seat)
  // False once the card has been played, so it is not sent as if still held. Without a separate
  // card, the undefined id matches nothing and the filter below keeps the whole hand.
  const isStillInHand = hands[seat].some((card) => card.id === separateCard?.id)
  const peeks = trumpOwnerPrivatePeeks({
    viewerId: seat,
    trumpOwnerId: trump?.owner,
    trumpSuit: trump?.card.suit,
    trumpRevealed: trump?.revealed ?? false,
    fourthCardPlayed: match.trick.length === 4,
    playedCards: match.trick.map(({ player, card, closed }) => ({
      playerId: player,
      card,
      visibility: trickVisibility(closed, trump?.revealed ?? false),
    })),
  })
  // The separate card is taken out of `hand`: an owner holding eight cards gets seven there plus
  // `closedTrumpCard`. Counting the hand means adding both.
  return {
    selfPlayerId: seat,
    hand: hands[seat].filter((card) => card.id !== separateCard?.id),
    ...(isStillInHand && (trump ? { closedTrumpCard: separateCard } : { pendingBidCard: separateCard })),
    ...(peeks.length > 0 && { privatePeekCards: peeks }),
  }
}
