import type { BotTier } from '../rules/botNames'
import type { Card, Suit } from '../rules/cards'
import type { BiddingTeamRequirement, NonBiddingTeamRequirement } from '../rules/handOutcome'
import type { SeatId, Team } from '../rules/seats'
import type { CARD_VISIBILITY } from '../rules/trick'

/**
 * The contract between a game and the play table.
 *
 * `TableView` is everything the table shows; `TableHandlers` is everything a player can do on it. The table keeps no
 * game state of its own. A view is built afresh for every change of its source and is never changed in place.
 *
 * `null` stands for "none now" in fields that are always there; optional fields may be left out altogether.
 */
export interface TableView {
  /** Where the hand stands. */
  phase: TABLE_PHASE
  /** P1, P2, P3, P4 in this order; exactly one of them is the local player's. */
  seats: readonly TableSeat[]
  /** The local player's cards in display order. */
  hand: readonly CardView[]
  /** The cards of the current trick in play order; empty between tricks. */
  trick: readonly TableTrickCard[]
  /** Suit of the current trick's first card. */
  ledSuit: Suit | null
  /** The trump, once a bidder holds it. */
  trump: TableTrump | null
  /** The standing bid. */
  currentBid: TableBid | null
  /** Bids of the hand, oldest first. May stay empty: the table does not read it. */
  bidsHistory: readonly TableBid[]
  score: { teamA: TableTeamScore; teamB: TableTeamScore }
  /** Winner of the trick just completed, while it is collected. Shown in `TRICK_PAUSE` only. */
  trickWinner: TableTrickWinner | null
  /** Result of the hand just played. Shown as a scorecard in `SCORECARD` only. */
  scorecard: TableScorecard | null
  /** A short status message. */
  toast: TableToastMessage | null
  /** The bid values offered now; without any there is no bid panel. */
  legalBidValues: readonly number[]
  /** Not empty while the local player picks a trump card: every listed card may be picked, none can be played. */
  trumpPickCandidates: readonly CardView[]

  /** Whole seconds left on the phase's timer. */
  phaseTimerSeconds?: number
  /** Full length of that timer in seconds. */
  phaseTimerTotal?: number
  /** State of the local player's bid controls. Left out: active when the local seat is, and passing not possible. */
  bidUI?: TableBidUi
  /** The trump reveal ceremony while it runs. */
  revealCeremony?: TableRevealCeremony | null
  /** What the team that did not win the bidding still needs, during play. */
  nonBidReq?: NonBiddingTeamRequirement | null
  /** What the bidding team still needs, during play. */
  bidReq?: BiddingTeamRequirement | null
  /** Face-down cards of other seats that the local player may see as owner of the hidden trump. */
  privatePeeks?: readonly TablePrivatePeek[]
  /** The offer to stop or continue a decided hand; shown as a notice while present. */
  continuationVote?: ContinuationVoteOffer | null
  /** Rises whenever a timer starts, the phase changes or the turn passes in a local match. The table does not read it. */
  actionEpoch?: number
  /** Always false. */
  devMode?: boolean
  /** State of the corner buttons, added by the game pages. Left out: sound on, tray closed, no reactions. */
  cornerControls?: TableCornerControls
}

/** Where a hand stands, as the table shows it. */
export const TABLE_PHASE = {
  /** A new hand: the first four cards are dealt. A room also shows it in its lobby and before the asking opens. */
  DEAL_FIRST_4: 'DEAL_FIRST_4',
  /** The first asker must open the first bidding phase. */
  FIRST_ASK_OPEN: 'FIRST_ASK_OPEN',
  /** The team not holding the bid may outbid it. */
  FIRST_OUTBID: 'FIRST_OUTBID',
  /** The other four cards are dealt. */
  DEAL_REMAINING_4: 'DEAL_REMAINING_4',
  /** Any seat may call 120 to 150. */
  HIGH_ASK_INITIAL: 'HIGH_ASK_INITIAL',
  /** The team not holding the call may counter it. */
  HIGH_ASK_COUNTER: 'HIGH_ASK_COUNTER',
  /** The bid winner chooses an open or a closed trump. */
  OPEN_CLOSED_DECISION: 'OPEN_CLOSED_DECISION',
  /** Tricks are played. */
  PLAYING: 'PLAYING',
  /** A trick of four cards is complete and is being collected. */
  TRICK_PAUSE: 'TRICK_PAUSE',
  /** The hand is scored. */
  SCORECARD: 'SCORECARD',
  /** The match is over. */
  MATCH_END: 'MATCH_END',
  /** The hand is invalid and is dealt again by the same dealer; `INVALID_HAND_TEXTS` says why. */
  INVALID_D1: 'INVALID_D1',
  INVALID_D2: 'INVALID_D2',
  INVALID_D3: 'INVALID_D3',
  INVALID_D4: 'INVALID_D4',
  INVALID_D5: 'INVALID_D5',
} as const
export type TABLE_PHASE = (typeof TABLE_PHASE)[keyof typeof TABLE_PHASE]

/** Where a seat sits on screen. The local player is at the bottom, the next seat in turn order on the right. */
export type TablePosition = 'bottom' | 'right' | 'top' | 'left'

export interface TableSeat {
  id: SeatId
  position: TablePosition
  team: Team
  /** Display name, possibly empty. */
  name: string
  /** First character of the trimmed name in upper case; "?" for an empty name. */
  initial: string
  isLocalPlayer: boolean
  /** A computer player sits here. */
  isBot: boolean
  /** The computer player's tier; its caption is `botTierLabel` of it. */
  botTier?: BotTier
  /** Profile level of the local human player, from 1, shown as a level chip. */
  playerLevel?: number
  /** Photo of the local human player. */
  avatarUrl?: string
  /** Account id of the person, added by the game pages; the profile sheet of a tapped seat reads it. */
  authUserId?: string
  /** A computer player is playing this person's seat. */
  botTookOver?: boolean
  /** False while the seat's player is disconnected; left out counts as connected. */
  connected?: boolean
  /** When the seat's player dropped, in epoch ms: the reconnect and reclaim countdowns start from it. */
  droppedAtMs?: number
  /** The dealer of the hand. */
  isDealer: boolean
  /** Local match: winner of the trick being collected. Room: leader of the current trick. */
  isLeader: boolean
  /** The seat may act now. Active computer players show a thinking cue. */
  isActive: boolean
  /** Cards in the seat's hand. */
  cardCount: number
  /** Tricks the seat has won in this hand. */
  capturedTrickCount: number
  /** On the trump owner's seat only. */
  trumpCloser?: TrumpCloserMark
  /** Fraction of the seat's timer left, 0 to 1, on active seats. Left out counts as 1. */
  timerRemaining01?: number
  /** Whole seconds left on the seat's timer, on active seats. */
  timerSeconds?: number
  /** Start of the seat's timer in epoch ms. With `timerDurationMs` the ring runs smoothly instead of by steps. */
  timerStartedAtMs?: number
  /** Length of the seat's timer in ms. */
  timerDurationMs?: number
}

/** Whether the owner's trump is still closed, or known to all. */
export type TrumpCloserMark = { kind: 'hidden' } | { kind: 'revealed'; suit: Suit }

export interface CardView extends Card {
  /** True: can be played now. False: shown as not playable. Left out: not marked, and cannot be played. */
  legalToPlay?: boolean
  /** The local player's locked trump card, or the card held for a pending bid; shown with a lock. */
  lockedTrump?: boolean
}

export interface TableTrickCard {
  ownerId: SeatId
  card: CardView
  /** `CLOSED_UNREVEALED` cards are drawn face down with a lock, the others face up. */
  visibility: CARD_VISIBILITY
  /** Position of the owner. Left out: where the owner sits in a local match. */
  position?: TablePosition
}

export interface TableTrump {
  owner: SeatId
  /** Given only once the trump is open or revealed. */
  card: CardView | null
  /** Given only once the trump is open or revealed. */
  suit: Suit | null
  mode: 'OPEN' | 'CLOSED'
  revealed: boolean
}

export interface TableBid {
  bidder: SeatId
  team: Team
  value: number
  /** `FIRST`: made on four cards; `HIGH`: a call or counter on eight. */
  phase: 'FIRST' | 'HIGH'
}

export interface TableTeamScore {
  /** Points from the team's captured tricks in this hand. */
  handPoints: number
  /** The team's match figure, shown large on its score chip. In a match of 304 these are its lifelines. */
  matchPoints: number
  /** The lit pips, 0 to 10. */
  lifelines: number
}

export interface TableTrickWinner {
  id: SeatId
  /** 1 to 8. */
  trickNumber: number
}

export interface TableScorecard {
  bidder: SeatId
  bidValue: number
  trumpCard: CardView
  bidderTeamPoints: number
  opponentTeamPoints: number
  /** The four figures below split the teams' points into face-up and face-down cards; without them one line a team. */
  bidderTeamOpenPoints?: number
  bidderTeamClosedPoints?: number
  opponentTeamOpenPoints?: number
  opponentTeamClosedPoints?: number
  handWinnerTeam: Team
  /** Points the bidding team needed. */
  bidderTeamTarget: number
  /** Points the other team needed. */
  opponentDefeatThreshold: number
  /** Seconds until the next hand. */
  countdownSeconds: number
  isMatchOver: boolean
  /** The hand is not over yet: nobody has won it, whatever `handWinnerTeam` says. Only a guided table shows that. */
  tricksLeft?: number
  /** The player is through with it, and somebody else at the table is not yet. */
  isRead?: boolean
}

export interface TableToastMessage {
  id: string
  message: string
  /** `info` and none show plain. */
  variant?: 'warn' | 'success' | 'info'
}

export interface TableBidUi {
  /** The local player may bid now. */
  isLocalActive: boolean
  canPass: boolean
  /** The value the player has picked. */
  selectedValue?: number
  /** The trump card the player has picked. Confirm needs both. */
  pickedTrump?: CardView
}

export interface TableRevealCeremony {
  suit: Suit
  trumpCard?: CardView
  trumpOwner?: SeatId
  /** The card whose play opened the trump. */
  openingCard?: CardView
  /** The reveal falls in the eighth trick. */
  isFinalTrick: boolean
}

export interface ContinuationVoteOffer {
  handId: string
  /** The viewer the offer is for. */
  viewerId: SeatId
  losingTeamPlayers: readonly [SeatId, SeatId]
  /** When the vote closes by itself, in epoch ms. */
  deadlineMs: number
  /** The viewer's partner has chosen to stop. */
  partnerHasVotedStop: boolean
}

export interface TablePrivatePeek {
  playerId: SeatId
  card: CardView
  position: TablePosition
}

export interface TableCornerControls {
  soundOn: boolean
  reactionTrayOpen: boolean
  /** When there are any, the reaction and chat buttons show. */
  reactionGlyphs?: readonly ReactionChoice[]
  /** Messages that came since the chat was last open. */
  unreadChats?: number
  floatingReaction: FloatingReaction | null
}

export interface ReactionChoice {
  glyph: string
  label: string
}

export interface FloatingReaction {
  /** New for every reaction. */
  id: number
  glyph: string
}

/** What a player can do at the table. */
export interface TableHandlers {
  /** A value chip of the bid panel is tapped. */
  onSelectBidValue: (value: number) => void
  /** A hand card is tapped while `trumpPickCandidates` is not empty. */
  onSelectTrumpCard: (card: CardView) => void
  /** Confirm of the bid panel; also for calls and counters of the high ask. */
  onConfirmBid: () => void
  onPassBid: () => void
  /** The play table does not call this one: it confirms through `onConfirmBid`. */
  onCallHighAsk: (value: number) => void
  /** The play table does not call this one: it confirms through `onConfirmBid`. */
  onCounterHighAsk: (value: number) => void
  onChooseOpenClosed: (choice: 'OPEN' | 'CLOSED') => void
  /** A playable card is tapped or dropped on the trick area. */
  onPlayCard: (card: CardView) => void
  /** The play table does not call this one. */
  onSkipTrickPause: () => void
  onSkipScorecard: () => void
  /** The exit corner button, or the exit of the match-end overlay. */
  onExitToLobby: () => void
  /** The gear at the corner. */
  onOpenSettings?: () => void
  /** The reactions corner button. */
  onTapEmote: () => void
  /** The chat corner button, which stands only beside reactions. */
  onOpenChat?: () => void
  /** The sound corner button. */
  onToggleMute: () => void
  /** A reaction of the open tray is tapped. */
  onSelectReaction: (glyph: string) => void
  /** A seat's avatar is tapped. Seats can be tapped only when this is given. */
  onTapSeat?: (seat: SeatId) => void
  onContinuationVoteContinue?: () => void
  onContinuationVoteStop?: () => void
  /** The local player takes back the seat that a computer player took over. */
  onLocalSeatReclaim?: () => void
}

function doNothing(): void {}

/** Handlers for tables that only display. */
export const NOOP_TABLE_HANDLERS: TableHandlers = Object.freeze({
  onSelectBidValue: doNothing,
  onSelectTrumpCard: doNothing,
  onConfirmBid: doNothing,
  onPassBid: doNothing,
  onCallHighAsk: doNothing,
  onCounterHighAsk: doNothing,
  onChooseOpenClosed: doNothing,
  onPlayCard: doNothing,
  onSkipTrickPause: doNothing,
  onSkipScorecard: doNothing,
  onExitToLobby: doNothing,
  onTapEmote: doNothing,
  onToggleMute: doNothing,
  onSelectReaction: doNothing,
  onContinuationVoteContinue: doNothing,
  onContinuationVoteStop: doNothing,
})
