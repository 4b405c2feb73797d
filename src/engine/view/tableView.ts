import type { BotTier } from '../rules/botNames'
import type { Card, Suit } from '../rules/cards'
import type { BiddingTeamRequirement, NonBiddingTeamRequirement } from '../rules/handOutcome'
import type { SeatId, Team } from '../rules/seats'
import type { CARD_VISIBILITY } from '../rules/trick'

/**
 * Everything that the play table shows. The table keeps no game state of its own: every change of the match creates a
 * new view. In required fields `null` means "none at present"; optional fields may be missing.
 */
export interface TableView {
  /** The phase of the hand. */
  phase: TABLE_PHASE
  /** P1, P2, P3, P4 in this order; exactly one of them is the local player. */
  seats: readonly TableSeat[]
  /** The local player's cards in display order. */
  hand: readonly CardView[]
  /** The cards of the current trick in play order; empty between tricks. */
  trick: readonly TableTrickCard[]
  /** Suit of the current trick's first card. */
  ledSuit: Suit | null
  /** The trump suit, its card and its owner; null until the bidding is won. */
  trump: TableTrump | null
  /** The highest bid. */
  currentBid: TableBid | null
  /** Bids of the hand, oldest first. May be empty: the table does not use them. */
  bidsHistory: readonly TableBid[]
  score: { teamA: TableTeamScore; teamB: TableTeamScore }
  /** Winner of the completed trick. Shown in `TRICK_PAUSE` only. */
  trickWinner: TableTrickWinner | null
  /** Result of the hand just played. Shown as a scorecard in `SCORECARD` only. */
  scorecard: TableScorecard | null
  /** A short status message. */
  toast: TableToastMessage | null
  /** Bid values that can be chosen now. The bid panel is hidden if there are none. */
  legalBidValues: readonly number[]
  /**
   * Cards that the local player may choose as trump. While there are any, a tap on a card selects it instead of playing
   * it.
   */
  trumpPickCandidates: readonly CardView[]

  /** Whole seconds left on the phase's timer. */
  phaseTimerSeconds?: number
  /** Full length of the phase's timer in seconds. */
  phaseTimerTotal?: number
  /** State of the bid panel. If missing, the panel is active while the local seat is active, but passing is off. */
  bidUI?: TableBidUi
  /** Set while the table announces which suit is trump. */
  revealCeremony?: TableRevealCeremony | null
  /** Points that the non-bidding team still needs, during play. */
  nonBidReq?: NonBiddingTeamRequirement | null
  /** Points that the bidding team still needs, during play. */
  bidReq?: BiddingTeamRequirement | null
  /** Face-down cards of other seats that the local player may see as the owner of the hidden trump. */
  privatePeeks?: readonly TablePrivatePeek[]
  /** The vote on stopping or playing out a hand that is already decided. */
  continuationVote?: ContinuationVoteOffer | null
  /** Increases with each phase, turn and timer of a local match. The table does not use it. */
  actionEpoch?: number
  /** Always false. The table does not use it. */
  devMode?: boolean
  /**
   * State of the corner buttons, added by the game pages. By default sound is on, the reaction tray is closed and there
   * are no reactions.
   */
  cornerControls?: TableCornerControls
}

/** The phases of a hand, as the table shows them. */
export const TABLE_PHASE = {
  /** The first four cards are dealt. Online rooms also use this phase in the lobby and until the bidding opens. */
  DEAL_FIRST_4: 'DEAL_FIRST_4',
  /** The seat after the dealer has to open the bidding. */
  FIRST_ASK_OPEN: 'FIRST_ASK_OPEN',
  /** The team without the highest bid may outbid it. */
  FIRST_OUTBID: 'FIRST_OUTBID',
  /** The last four of the eight cards are dealt. */
  DEAL_REMAINING_4: 'DEAL_REMAINING_4',
  /** Any seat may bid 120 to 150. */
  HIGH_ASK_INITIAL: 'HIGH_ASK_INITIAL',
  /** The team without the highest bid may outbid it, with all eight cards in hand. */
  HIGH_ASK_COUNTER: 'HIGH_ASK_COUNTER',
  /** The winner of the bidding chooses whether to show the trump card to all players. */
  OPEN_CLOSED_DECISION: 'OPEN_CLOSED_DECISION',
  /** Tricks are played. */
  PLAYING: 'PLAYING',
  /** A trick of four cards is complete and is being collected. */
  TRICK_PAUSE: 'TRICK_PAUSE',
  /** The hand is scored. */
  SCORECARD: 'SCORECARD',
  /** The match is over. */
  MATCH_END: 'MATCH_END',
  /**
   * `INVALID_D1` to `INVALID_D5`: the hand is invalid and the same dealer deals again. `INVALID_HAND_TEXTS` has the
   * reasons.
   */
  INVALID_D1: 'INVALID_D1',
  INVALID_D2: 'INVALID_D2',
  INVALID_D3: 'INVALID_D3',
  INVALID_D4: 'INVALID_D4',
  INVALID_D5: 'INVALID_D5',
} as const
export type TABLE_PHASE = (typeof TABLE_PHASE)[keyof typeof TABLE_PHASE]

/** Position of a seat on screen. The local player is at the bottom, the next seat in turn order on the right. */
export type TablePosition = 'bottom' | 'right' | 'top' | 'left'

export interface TableSeat {
  id: SeatId
  position: TablePosition
  team: Team
  /** Display name; may be empty. */
  name: string
  /** First character of the trimmed name in upper case, or "?" for an empty name. */
  initial: string
  isLocalPlayer: boolean
  /** True for a bot's own seat; false if a bot only plays for an absent human. */
  isBot: boolean
  /** The bot's level; `botTierLabel` returns its caption. */
  botTier?: BotTier
  /** Profile level of the local human player, from 1, shown as a level chip. */
  playerLevel?: number
  /** Photo of the local human player. */
  avatarUrl?: string
  /** Account id of the player, added by the game pages. The profile sheet uses it when the seat is tapped. */
  authUserId?: string
  /** A bot is playing for the human on this seat. */
  botTookOver?: boolean
  /** False while the player is disconnected; missing means connected. */
  connected?: boolean
  /** When the player disconnected, in epoch ms. The reconnect and reclaim countdowns start then. */
  droppedAtMs?: number
  isDealer: boolean
  /** In a local match: winner of the trick being collected. In a room: leader of the current trick. */
  isLeader: boolean
  /** The seat may act now. Active bots show that they are thinking. */
  isActive: boolean
  /** Number of cards in the seat's hand. */
  cardCount: number
  /** Tricks the seat has won in this hand. */
  capturedTrickCount: number
  /** Marks the seat that owns the trump card; missing on all others. */
  trumpCloser?: TrumpCloserMark
  /** Remaining fraction of the seat's timer, 0 to 1, on active seats. Missing means 1. */
  timerRemaining01?: number
  /** Whole seconds left on the seat's timer, on active seats. */
  timerSeconds?: number
  /**
   * Start of the seat's timer in epoch ms. With `timerDurationMs`, the countdown ring moves smoothly instead of once a
   * second.
   */
  timerStartedAtMs?: number
  /** Length of the seat's timer in ms. */
  timerDurationMs?: number
}

/** Whether the trump suit is still hidden, and which suit it is once it is revealed. */
export type TrumpCloserMark = { kind: 'hidden' } | { kind: 'revealed'; suit: Suit }

export interface CardView extends Card {
  /**
   * True if the card can be played now, false if it is shown as not playable. If missing, the card cannot be played
   * either, but looks normal.
   */
  legalToPlay?: boolean
  /**
   * True if the card is shown with a lock: the local player's hidden trump card, or the trump card selected for a bid.
   */
  lockedTrump?: boolean
}

export interface TableTrickCard {
  ownerId: SeatId
  card: CardView
  /** `CLOSED_UNREVEALED` cards are shown face down with a lock, all others face up. */
  visibility: CARD_VISIBILITY
  /** Screen position of the card's player. By default the seat's position in a local match. */
  position?: TablePosition
}

export interface TableTrump {
  owner: SeatId
  /** The trump card; null until all players may see it. */
  card: CardView | null
  /** The trump suit; null until all players may know it. */
  suit: Suit | null
  mode: 'OPEN' | 'CLOSED'
  revealed: boolean
}

export interface TableBid {
  bidder: SeatId
  team: Team
  value: number
  /** `FIRST` for a bid on the first four cards, `HIGH` for a bid of 120 or more on all eight. */
  phase: 'FIRST' | 'HIGH'
}

export interface TableTeamScore {
  /** Points that the team has won in the tricks of this hand. */
  handPoints: number
  /** The large number on the team's score chip. In Velmora 304, it is the number of remaining lifelines. */
  matchPoints: number
  /** Number of highlighted dots on the team's score chip, 0 to 10: one for each remaining lifeline. */
  lifelines: number
}

export interface TableTrickWinner {
  id: SeatId
  /** Counted from 1 to 8. */
  trickNumber: number
}

export interface TableScorecard {
  bidder: SeatId
  bidValue: number
  trumpCard: CardView
  bidderTeamPoints: number
  opponentTeamPoints: number
  /**
   * The next four fields split the teams' points into face-up and face-down cards. Without them the scorecard shows one
   * line per team.
   */
  bidderTeamOpenPoints?: number
  bidderTeamClosedPoints?: number
  opponentTeamOpenPoints?: number
  opponentTeamClosedPoints?: number
  handWinnerTeam: Team
  /** Points that the bidding team needed to fulfil its bid. */
  bidderTeamTarget: number
  /** Points that the other team needed to defeat the bid. */
  opponentDefeatThreshold: number
  /** Seconds until the next hand starts. */
  countdownSeconds: number
  isMatchOver: boolean
  /** True if the hand was decided before its last trick, so that the players still hold cards. */
  endedEarly?: boolean
  /**
   * The number of tricks that are still to be played. Set only in the tutorial, which shows the scorecard during a
   * hand; `handWinnerTeam` is then ignored.
   */
  tricksLeft?: number
  /** True if the local player has closed the scorecard and the table waits for another player. */
  isWaitingForOthers?: boolean
}

export interface TableToastMessage {
  id: string
  message: string
  /** The style of the message. The default is `info`. */
  variant?: 'warn' | 'success' | 'info'
}

export interface TableBidUi {
  /** Whether the local player may bid now. */
  isLocalActive: boolean
  canPass: boolean
  /** True if the partner cannot bid either once the local player has passed. */
  passCountsForPartner?: boolean
  /** The bid value that the player has selected. */
  selectedValue?: number
  /** The trump card that the player has selected. The confirm button needs both a value and a card. */
  pickedTrump?: CardView
}

export interface TableRevealCeremony {
  suit: Suit
  trumpCard?: CardView
  trumpOwner?: SeatId
  /** The played card that revealed the trump suit. */
  openingCard?: CardView
  /** Whether the trump suit was revealed only in the eighth and last trick. */
  isFinalTrick: boolean
}

export interface ContinuationVoteOffer {
  handId: string
  /** The player who may vote. */
  viewerId: SeatId
  losingTeamPlayers: readonly [SeatId, SeatId]
  /** When the vote closes, in epoch ms. */
  deadlineMs: number
  /** Whether the partner has voted to stop. */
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
  /** The reactions that the player can send. Without any, the reaction and chat buttons are hidden. */
  reactionGlyphs?: readonly ReactionChoice[]
  /** Number of chat messages received since the player last had the chat open. */
  unreadChats?: number
  floatingReaction: FloatingReaction | null
}

export interface ReactionChoice {
  glyph: string
  label: string
}

export interface FloatingReaction {
  /** A new id for every reaction, even if the same emoji is sent again. */
  id: number
  glyph: string
}

/** Callbacks for everything that a player can do at the table. */
export interface TableHandlers {
  /** Called when a value in the bid panel is tapped. */
  onSelectBidValue: (value: number) => void
  /** Called when a card is tapped while `trumpPickCandidates` is not empty. */
  onSelectTrumpCard: (card: CardView) => void
  /** Called by the confirm button of the bid panel, in every round of the bidding. */
  onConfirmBid: () => void
  onPassBid: () => void
  /** Not used by the play table, which calls `onConfirmBid`. */
  onCallHighAsk: (value: number) => void
  /** Not used by the play table, which calls `onConfirmBid`. */
  onCounterHighAsk: (value: number) => void
  onChooseOpenClosed: (choice: 'OPEN' | 'CLOSED') => void
  /** Called when a playable card is tapped or dropped on the trick area. */
  onPlayCard: (card: CardView) => void
  /** Not used by the play table. */
  onSkipTrickPause: () => void
  onSkipScorecard: () => void
  /** Called by the exit button in the corner and on the match-end screen. */
  onExitToLobby: () => void
  /** Called by the settings button in the corner. */
  onOpenSettings?: () => void
  /** Called by the reactions button in the corner. */
  onTapEmote: () => void
  /** Called by the chat button, which is shown only next to the reactions button. */
  onOpenChat?: () => void
  /** Called by the sound button in the corner. */
  onToggleMute: () => void
  /** Called when a reaction in the open tray is tapped. */
  onSelectReaction: (glyph: string) => void
  /** Called when a seat's avatar is tapped. Without this handler, seats cannot be tapped. */
  onTapSeat?: (seat: SeatId) => void
  onContinuationVoteContinue?: () => void
  onContinuationVoteStop?: () => void
  /** Called when the local player takes the seat back from a bot. */
  onLocalSeatReclaim?: () => void
}

function noop(): void {}

/** Handlers that do nothing, for tables that the player can only watch. */
export const NOOP_TABLE_HANDLERS: TableHandlers = Object.freeze({
  onSelectBidValue: noop,
  onSelectTrumpCard: noop,
  onConfirmBid: noop,
  onPassBid: noop,
  onCallHighAsk: noop,
  onCounterHighAsk: noop,
  onChooseOpenClosed: noop,
  onPlayCard: noop,
  onSkipTrickPause: noop,
  onSkipScorecard: noop,
  onExitToLobby: noop,
  onTapEmote: noop,
  onToggleMute: noop,
  onSelectReaction: noop,
  onContinuationVoteContinue: noop,
  onContinuationVoteStop: noop,
})
