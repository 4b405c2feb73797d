import { useEffect, useMemo, useRef, useState } from 'react'
import type { VoteDecision } from '../../engine/match/continuationVote'
import { canPerformLocalAction, type LOCAL_ACTION } from '../../engine/match/localActions'
import { type LOCAL_PHASE, localMatchState, localViewOptions } from '../../engine/match/localMatch'
import type { MatchEvent } from '../../engine/match/match'
import { LOCAL_MATCH_SETTINGS, PRACTICE_TURN_SECONDS } from '../../engine/match/matchSettings'
import type {
  BidResultNoticeState,
  MatchEffect,
  MatchState,
  TrumpOpeningNoticeState,
} from '../../engine/match/matchState'
import { suggestedCard } from '../../engine/practice/suggestedCard'
import { botNames, botTierForLevel } from '../../engine/rules/botNames'
import type { SeatId } from '../../engine/rules/seats'
import type { LocalMatchCallbacks } from '../../engine/view/localTableHandlers'
import { buildTableViewFromLocalMatch } from '../../engine/view/localTableView'
import type { TableView } from '../../engine/view/tableView'
import { emitMatchComplete } from '../../shell/analytics/marketingEvents'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { type HandLog, logHand, type MatchLog } from '../summary/matchLog'
import { createLocalDriver, type LocalDriver } from './localDriver'
import { type LocalMatchSettings, localMatchGame } from './localMatchGame'
import {
  type LocalMatchMode,
  type LocalMatchSummary,
  matchCompleteEvent,
  type ProgressionReport,
  progressionReport,
  recordLocalMatch,
  rewardReport,
  summaryEnvelope,
} from './matchReports'
import { newMatchId } from './newMatchId'
import { createTableSounds } from './tableSounds'
import { useLocalDriver } from './useLocalDriver'

const ME: SeatId = 'P1'

/**
 * The functions of the page that are called at the end of a hand or of the match. An error in one of them does not
 * affect the others.
 */
export interface LocalMatchServices {
  /** Called after each hand. */
  readonly countHands: (report: ProgressionReport) => void
  /** Called when the match is decided, while the last scorecard is still shown. */
  readonly applyMatchEnd: (report: ProgressionReport) => void
  /** Shows an ad if one is due. Called after the last scorecard, before `stageSummary` and `openSummary`. */
  readonly considerInterstitial: () => void
  readonly stageSummary: (summary: LocalMatchSummary, played: PlayedMatch) => void
  readonly openSummary: () => void
}

/** The log of the match, for its summary. */
export type PlayedMatch = Omit<MatchLog, 'tableTier' | 'userId'>

export interface LocalMatchOptions {
  /** The mode is read once, when the match starts. Later changes have no effect. */
  readonly mode: LocalMatchMode
  /** Whether players vote on playing out a hand that is already decided. Read once, when the match starts. */
  readonly continuationVote: boolean
  /** Overrides of the default settings. Read only once, when the match starts. */
  readonly settings?: Partial<LocalMatchSettings>
  readonly level?: number | null
  readonly avatarUrl?: string | null
  readonly services: LocalMatchServices
}

export interface LocalMatchController {
  readonly phase: LOCAL_PHASE
  readonly view: TableView
  readonly callbacks: LocalMatchCallbacks
  readonly trumpOpeningNotice: TrumpOpeningNoticeState | null
  readonly bidResultNotice: BidResultNoticeState | null
  readonly castContinuationVote: (decision: VoteDecision) => void
  /** The id of the card that is recommended to beginners in practice matches; otherwise null. */
  readonly suggestedCardId: string | null
  /** The fields of the request for the match's reward. The request is sent when `enabled` becomes true. */
  readonly reward: ReturnType<typeof rewardReport> & { readonly matchId: string; readonly enabled: boolean }
}

function pickLocalBotNames(): Record<SeatId, string> {
  const [P2 = 'Bot', P3 = 'Bot', P4 = 'Bot'] = botNames(3, botTierForLevel(2))
  return { P1: 'You', P2, P3, P4 }
}

function attempt(report: () => void): void {
  try {
    report()
  } catch {
    // An error in one of the page's functions must not keep the player from the summary.
  }
}

/**
 * Reports a finished match and opens its summary. `openMs` is the time since the start of the match, including pauses.
 */
function leaveMatch(
  match: Readonly<MatchState>,
  played: PlayedMatch,
  openMs: number,
  services: LocalMatchServices,
): void {
  const { mode } = played
  attempt(() => emitMatchComplete(matchCompleteEvent(match, mode, openMs)))
  attempt(services.considerInterstitial)
  attempt(() => services.stageSummary(summaryEnvelope(match, mode, Date.now()), played))
  services.openSummary()
}

/** Returns the handlers for the player's taps. Taps that the game does not allow at the moment are ignored. */
function callbacksFor(
  driver: LocalDriver<Readonly<MatchState>, MatchEvent>,
  seatNames: Record<SeatId, string>,
): LocalMatchCallbacks {
  const isAllowed = (action: LOCAL_ACTION) => {
    const { state: match, nowMs } = driver.read()
    const players = { me: ME, seatNames }
    const state = localMatchState(match, players, nowMs)
    const trickPlayers = new Set(match.trick.map((play) => play.player))
    return canPerformLocalAction({
      ...localViewOptions(match, players, nowMs),
      ...state,
      action,
      player: ME,
      trickPlayers,
    })
  }
  const sendIfAllowed = (actions: readonly LOCAL_ACTION[], event: MatchEvent, tap: boolean) => {
    if (actions.some(isAllowed) && driver.send(event) && tap) getSfxEngine().play('button_tap')
  }
  return {
    onPickFourCardBid: (value) => sendIfAllowed(['selectBid'], { kind: 'pickBid', seat: ME, value }, true),
    onPickHighAsk: (value) => sendIfAllowed(['callHighAsk', 'counterBid'], { kind: 'pickBid', seat: ME, value }, true),
    onLockTrumpCard: (cardId) => sendIfAllowed(['lockTrump'], { kind: 'pickTrumpCard', seat: ME, cardId }, false),
    onConfirmBidWithTrump: () => sendIfAllowed(['confirmBid'], { kind: 'confirmPick', seat: ME }, false),
    onPass: () => sendIfAllowed(['pass'], { kind: 'pass', seat: ME }, true),
    onPlayCard: (cardId) => sendIfAllowed(['playCard'], { kind: 'playCard', seat: ME, cardId }, false),
    onChooseOpenClosed: (mode) =>
      sendIfAllowed(['openClosedDecision'], { kind: 'chooseTrumpMode', seat: ME, mode }, true),
    onAdvanceScorecard: () => sendIfAllowed(['scorecardSkip'], { kind: 'skipScorecard' }, false),
  }
}

/** A quick or practice match against three bots, from the first deal to the summary. */
export function useLocalMatch(options: LocalMatchOptions): LocalMatchController {
  const latest = useRef(options)
  latest.current = options

  const [game] = useState(() => {
    const { mode, continuationVote, settings } = options
    const startedAtMs = Date.now()
    const matchId = newMatchId()
    const sounds = createTableSounds()
    const seatNames = pickLocalBotNames()
    const hands: HandLog[] = []
    const onEffects = (effects: readonly MatchEffect[], match: Readonly<MatchState>, waitedMs: number) => {
      const { services } = latest.current
      sounds.playFor(effects)
      for (const { kind } of effects) {
        const hand = kind === 'handScored' && logHand(match)
        if (hand) hands.push(hand)
        if (kind === 'handScored') attempt(() => services.countHands(progressionReport(match, mode, matchId)))
        if (kind === 'matchOver') {
          if (mode !== 'practice') attempt(() => recordLocalMatch(match, matchId))
          attempt(() => services.applyMatchEnd(progressionReport(match, mode, matchId)))
        }
        if (kind === 'matchFinished') {
          const openMs = Date.now() - startedAtMs
          const played = {
            matchId,
            mode,
            seatNames,
            lifelines: match.lifelines,
            hands,
            reward: rewardReport(match, mode),
            durationMs: openMs - waitedMs,
          }
          leaveMatch(match, played, openMs, services)
        }
      }
    }
    const turnSec = mode === 'practice' ? PRACTICE_TURN_SECONDS : LOCAL_MATCH_SETTINGS.turnSeconds
    const game = localMatchGame({ ...LOCAL_MATCH_SETTINGS, turnSeconds: turnSec, continuationVote, ...settings })
    const driver = createLocalDriver(game, onEffects)
    return { mode, matchId, sounds, seatNames, driver, callbacks: callbacksFor(driver, seatNames) }
  })
  const { driver, sounds, seatNames, mode, matchId } = game

  useEffect(() => sounds.stop, [sounds])

  const { state: match, nowMs } = useLocalDriver(driver)
  const { level, avatarUrl } = options
  const view = useMemo(() => {
    const playerInfo = { me: ME, seatNames, level, avatarUrl }
    return buildTableViewFromLocalMatch(
      localMatchState(match, playerInfo, nowMs),
      localViewOptions(match, playerInfo, nowMs),
    )
  }, [match, nowMs, seatNames, level, avatarUrl])

  const suggestedCardId = useMemo(() => (mode === 'practice' ? suggestedCard(match, ME) : null), [match, mode])

  return {
    phase: match.phase,
    view,
    suggestedCardId,
    callbacks: game.callbacks,
    trumpOpeningNotice: match.trumpNotice,
    bidResultNotice: match.bidNotice,
    castContinuationVote: (decision) => driver.send({ kind: 'vote', seat: ME, decision }),
    reward: { ...rewardReport(match, mode), matchId, enabled: view.scorecard?.isMatchOver ?? false },
  }
}
