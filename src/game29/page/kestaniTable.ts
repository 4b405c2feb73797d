import type { BotTier } from '../../engine/rules/botNames'
import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import { applyKestaniAction, createKestaniMatch, type KestaniAction } from '../match/match'
import type { KestaniMatchState } from '../match/matchState'
import type { KestaniLifePoints } from '../rules/lifePoints'
import { EMPTY_LOG, logHand, type MatchLog } from './matchLog'

/** A short pause in which the table shows an event, such as a won trick. No player can act until the scene ends. */
export type KestaniScene =
  | { readonly kind: 'newHand' }
  /**
   * The trump suit was revealed and is shown above the table. If the card that revealed it also completed the trick,
   * the won trick is shown afterwards.
   */
  | { readonly kind: 'trumpOpened'; readonly lifePoints: KestaniLifePoints; readonly isTrickWon: boolean }
  | { readonly kind: 'trickWon'; readonly lifePoints: KestaniLifePoints }
  | { readonly kind: 'invalidHand'; readonly phase: InvalidHandPhase; readonly cancelledMatch: KestaniMatchState }

/** A match, its current scene, and the player's unconfirmed selection. */
export interface KestaniTable {
  readonly match: KestaniMatchState
  readonly scene: KestaniScene | null
  readonly selectedBid: number | null
  readonly selectedTrumpId: string | null
  readonly log: MatchLog
  /** True once the final result has been shown long enough for the summary to open. */
  readonly isFinished: boolean
}

export type KestaniMove =
  | { readonly kind: 'act'; readonly action: KestaniAction }
  | { readonly kind: 'selectBid'; readonly value: number }
  | { readonly kind: 'selectTrump'; readonly cardId: string }
  | { readonly kind: 'endScene' }
  | { readonly kind: 'finish' }

const OPPONENTS = [
  { seat: 'P2', displayName: 'Nirjhor', botTier: 'Casual' },
  { seat: 'P3', displayName: 'Shraboni', botTier: 'Pro' },
  { seat: 'P4', displayName: 'Prodip', botTier: 'Elite' },
] as const

/** Overrides for the start of a match. By default the seed is random and both teams have all life points. */
export interface MatchStart {
  readonly matchSeed?: number
  readonly lifePoints?: KestaniLifePoints
}

/** Creates a new match for the local player. `tier` sets the strength of all three bots. */
export function createKestaniTable(tier?: BotTier, { matchSeed, lifePoints }: MatchStart = {}): KestaniTable {
  const match = createKestaniMatch({
    players: [
      { seat: 'P1', displayName: 'You', isBot: false },
      ...OPPONENTS.map((player) => ({ ...player, isBot: true, botTier: tier ?? player.botTier })),
    ],
    matchSeed,
    dealer: 'P4',
    humanSeat: 'P1',
  })
  return {
    match: lifePoints ? { ...match, matchPoints: lifePoints } : match,
    scene: { kind: 'newHand' },
    selectedBid: null,
    selectedTrumpId: null,
    log: EMPTY_LOG,
    isFinished: false,
  }
}

/** True if the cards were dealt again within the same hand. */
const isRedealt = (before: KestaniMatchState, after: KestaniMatchState) =>
  before.phase !== 'BIDDING_PHASE_1' && after.phase === 'BIDDING_PHASE_1'

function sceneAfterMove(before: KestaniMatchState, after: KestaniMatchState): KestaniScene | null {
  if (after.handIndex !== before.handIndex) return { kind: 'newHand' }
  if (isRedealt(before, after)) {
    const phase = before.phase === 'TRUMP_SELECTION' ? 'INVALID_D5' : 'INVALID_D3'
    return { kind: 'invalidHand', phase, cancelledMatch: before }
  }
  const isTrickWon = after.trickWinners.length > before.trickWinners.length
  // The life points before the trick. The table shows them until the trick has been collected.
  const lifePoints = before.matchPoints
  if (after.trump?.revealed && !before.trump?.revealed) return { kind: 'trumpOpened', lifePoints, isTrickWon }
  return isTrickWon ? { kind: 'trickWon', lifePoints } : null
}

const nextScene = (scene: KestaniScene | null): KestaniScene | null =>
  scene?.kind === 'trumpOpened' && scene.isTrickWon ? { kind: 'trickWon', lifePoints: scene.lifePoints } : null

/** Returns the table after a move. Throws if the move is illegal. */
export function applyTableMove(table: KestaniTable, move: KestaniMove): KestaniTable {
  switch (move.kind) {
    case 'selectBid':
      return { ...table, selectedBid: move.value }
    case 'selectTrump':
      return { ...table, selectedTrumpId: move.cardId }
    case 'endScene':
      return { ...table, scene: nextScene(table.scene) }
    case 'finish':
      return { ...table, isFinished: true }
    case 'act': {
      const match = applyKestaniAction(table.match, move.action)
      if (match === table.match) return table
      const isScored = match.lastHandResult !== table.match.lastHandResult
      return {
        ...table,
        match,
        scene: sceneAfterMove(table.match, match),
        selectedBid: null,
        selectedTrumpId: null,
        log: isScored ? logHand(table.log, match) : table.log,
      }
    }
  }
}
