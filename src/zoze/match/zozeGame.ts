import { currentPacingFactor } from '../../engine/players/botPacing'
import { currentMatchPacing } from '../../lobby/pacing/matchPacing'
import type { PacedRules, PlannedMove } from '../../table/match/pacedGame'
import { chooseZozePlay } from '../players/chooseZozePlay'
import { chooseZozeSuit } from '../players/chooseZozeSuit'
import type { ZozeCard, ZozeSuit } from '../rules/zozeCards'
import { firstHakemCards } from '../rules/zozeDeal'
import {
  activeZozeSeat,
  createZozeMatch,
  declareZoze,
  legalPlaysForActiveSeat,
  playCard,
  resolveDastAndStartNext,
} from '../rules/zozeMatch'
import type { ZozeSeat } from '../rules/zozeSeats'
import type { ZozeMatchState, ZozePlayer, ZozeTeamCounts } from '../rules/zozeState'
import { LOCAL_SEAT, ZOZE_ROSTER } from './zozeRoster'

export interface ZozeDeclaration {
  readonly suit: ZozeSuit
  readonly bySeat: ZozeSeat
  readonly dastIndex: number
}

/** A match, together with the data that its summary needs and the rules do not store. */
export interface ZozeGame {
  readonly match: ZozeMatchState
  readonly startedAtMs: number
  readonly declarations: readonly ZozeDeclaration[]
  /** The winner of each trick, in order. */
  readonly trickWinners: readonly ZozeSeat[]
}

export type ZozeMove =
  | { readonly kind: 'declare'; readonly suit: ZozeSuit }
  /** The active seat plays the card. */
  | { readonly kind: 'play'; readonly card: ZozeCard }
  | { readonly kind: 'nextDast' }
  | { readonly kind: 'rematch' }

/** Overrides of the default settings. */
export interface ZozeSettings {
  /** Multiplies all delays. The default is 1; tests use smaller values. */
  readonly clockScale: number
  readonly dastsWonInMatch: ZozeTeamCounts
  /** Determines the cards. They are random by default. */
  readonly matchSeed?: number
}

const WHOLE_MATCH: ZozeSettings = { clockScale: 1, dastsWonInMatch: { A: 0, B: 0 } }

/** How long bots wait before they choose the trump suit, lead a trick or follow, in ms at normal speed. */
const DECLARE_DELAY_MS = 900
const LEAD_DELAY_MS = 1800
const FOLLOW_DELAY_MS = 1400

const DAST_RESULT_MS = 2400

/** Adjusts a bot's delay to the speed in the player's settings. A changed setting applies from the next move on. */
const withPacing = (delayMs: number) => Math.round(delayMs * currentPacingFactor(currentMatchPacing()))

function applyMove(game: ZozeGame, move: Exclude<ZozeMove, { kind: 'rematch' }>): ZozeGame {
  const { match, declarations, trickWinners } = game
  switch (move.kind) {
    case 'declare': {
      const { hakemSeat: bySeat, dastIndex } = match
      const declaration = { suit: move.suit, bySeat, dastIndex }
      return { ...game, match: declareZoze(match, move.suit), declarations: [...declarations, declaration] }
    }
    case 'play': {
      const next = playCard(match, activeZozeSeat(match), move.card)
      const newTricks = next.completedTricks.slice(match.completedTricks.length)
      return { ...game, match: next, trickWinners: [...trickWinners, ...newTricks.map(({ winnerSeat }) => winnerSeat)] }
    }
    case 'nextDast':
      return { ...game, match: resolveDastAndStartNext(match).state }
  }
}

/**
 * Returns the card that a bot plays. If the bot fails or chooses an illegal card, the first legal card is returned, so
 * that the match can continue.
 */
function chooseCard(match: ZozeMatchState, { seat, botTier }: ZozePlayer): ZozeCard {
  try {
    const card = chooseZozePlay(match, seat, botTier ?? 'Pro')
    playCard(match, seat, card)
    return card
  } catch (error) {
    console.error('Zoze bot error', error)
    return legalPlaysForActiveSeat(match)[0]
  }
}

/**
 * Returns the next move that happens without the player; null while the match is waiting for the player, who has
 * unlimited time.
 */
function nextPlannedMove({ match }: ZozeGame): PlannedMove<ZozeGame, ZozeMove> | null {
  if (match.phase === 'MATCH_OVER') return null
  if (match.phase === 'DAST_RESOLUTION') return { afterMs: DAST_RESULT_MS, choose: () => ({ kind: 'nextDast' }) }
  const player = match.players.find(({ seat }) => seat === activeZozeSeat(match))
  if (!player?.isBot) return null
  if (match.phase === 'AWAITING_ZOZE_DECLARATION') {
    return {
      afterMs: withPacing(DECLARE_DELAY_MS),
      choose: () => ({ kind: 'declare', suit: chooseZozeSuit(firstHakemCards(match)) }),
    }
  }
  const isLeading = !match.currentTrick || match.currentTrick.playedCards.length === 0
  return {
    afterMs: withPacing(isLeading ? LEAD_DELAY_MS : FOLLOW_DELAY_MS),
    choose: () => ({ kind: 'play', card: chooseCard(match, player) }),
  }
}

/** The rules for one player against three bots, with delays between the moves. */
export function zozeGame(settings: Partial<ZozeSettings> = {}): PacedRules<ZozeGame, ZozeMove> {
  const { clockScale, dastsWonInMatch, matchSeed } = { ...WHOLE_MATCH, ...settings }
  const begin = (): ZozeGame => ({
    match: {
      ...createZozeMatch({ players: ZOZE_ROSTER, hakemSeat: LOCAL_SEAT, humanSeat: LOCAL_SEAT, matchSeed }),
      dastsWonInMatch,
    },
    startedAtMs: Date.now(),
    declarations: [],
    trickWinners: [],
  })
  return {
    begin,
    play: (game, move) => (move.kind === 'rematch' ? begin() : applyMove(game, move)),
    next(game) {
      const move = nextPlannedMove(game)
      return move && { ...move, afterMs: move.afterMs * clockScale }
    },
    onMoveError: (error) => console.error('[zoze]', error),
  }
}
