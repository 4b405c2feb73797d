import { useEffect, useState } from 'react'
import { type NavigateFunction, useNavigate, useSearchParams } from 'react-router'
import { isTableTierId, type TableTierId } from '../../economy/catalogues/tableTiers'
import { progressionActions } from '../../economy/progression/progressionActions'
import { loadProgressionState } from '../../economy/progression/progressionRecord'
import { resolveTableTier } from '../../economy/progression/tableTierChoice'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { isMatchMode, isPracticeMode } from '../../engine/practice/matchMode'
import { practiceTipFor } from '../../engine/practice/practiceTips'
import { buildLocalTableHandlers } from '../../engine/view/localTableHandlers'
import { tableHintSettings } from '../../lobby/tableHintSettings'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { useOpenPage } from '../../shell/history/useOpenPage'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { currentProduct } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { LanguageSelector } from '../../shell/strings/LanguageSelector'
import { LeaveConfirmation } from '../confirm/LeaveConfirmation'
import { HostedTable } from '../frame/HostedTable'
import { LobbyPill } from '../frame/LobbyPill'
import { MatchBadge } from '../frame/MatchBadge'
import { TableFrame } from '../frame/TableFrame'
import { TableNotices } from '../frame/TableNotices'
import { useTablePlayer } from '../frame/useTablePlayer'
import { ViewportDebugChip } from '../frame/ViewportDebugChip'
import type { LocalMatchSettings } from '../match/localMatchGame'
import type { LocalMatchMode } from '../match/matchReports'
import { type LocalMatchServices, useLocalMatch } from '../match/useLocalMatch'
import { CARD_POINTS_CHIP } from '../practice/cardPointsChip'
import { PracticeHint } from '../practice/PracticeHint'
import { saveMatchLog } from '../summary/matchLog'
import { stageMatchSummaryEnvelope } from '../summary/matchSummaryEnvelope'
import './GamePage.css'

declare global {
  interface Window {
    /** Settings with which browser tests speed up a match or start near its end. Only test builds read them. */
    __v304_matchSettings?: Partial<LocalMatchSettings>
  }
}

const PRACTICE = { mode: 'quickplay', isPractice: true } as const

/** The code for ads is not part of the page's first download, because ads are shown only after a match. */
const loadInterstitials = () => import('../../store/ads/interstitialPacing')

function modeOf(query: URLSearchParams): LocalMatchMode {
  if (isPracticeMode(query)) return 'practice'
  return isMatchMode(query) ? 'match' : 'quick'
}

/** A local match against three bots. */
export function GamePage() {
  const [query] = useSearchParams()
  const mode = modeOf(query)
  const tierParameter = query.get('tier')
  const tier = isTableTierId(tierParameter) ? tierParameter : loadProgressionState().selectedTableTier
  // The key starts a new match when the mode in the URL changes. Otherwise a match could begin in practice mode, which
  // has longer time limits, and then earn the reward of another mode.
  return <LocalTable key={mode} mode={mode} tier={mode === 'practice' ? undefined : tier} />
}

interface LocalTableProps {
  mode: LocalMatchMode
  /** The table tier in the URL. Without it, the tier that the player has chosen is used. */
  tier?: TableTierId
}

/**
 * Reads the player's profile for `RunningMatch`. That component renders after each played card, and would read it again
 * each time.
 */
function LocalTable(props: LocalTableProps) {
  return <RunningMatch {...props} player={useTablePlayer()} navigate={useNavigate()} />
}

interface RunningMatchProps extends LocalTableProps {
  player: ReturnType<typeof useTablePlayer>
  navigate: NavigateFunction
}

function RunningMatch({ mode, tier, player, navigate }: RunningMatchProps) {
  const openPage = useOpenPage()
  const { owner, avatarUrl, level, coins } = player
  const tableTier = tier && resolveTableTier(tier, coins)
  const { lobby, matchSummary } = currentProduct().routes
  const [{ isDebugging, continuationVote, settings }] = useState(() => {
    const query = new URLSearchParams(window.location.search)
    return {
      isDebugging: query.get('debug') === '1',
      continuationVote: query.get('continuationVote') === '1',
      settings: import.meta.env.VITE_FAST_MATCHES === '1' ? window.__v304_matchSettings : undefined,
    }
  })

  // The code for ads is loaded during the match, because the device may be offline at its end.
  useEffect(() => afterFrame(() => void loadInterstitials().catch(() => {})), [])

  const authState = owner ? 'signed' : 'guest'
  const services: LocalMatchServices = {
    countHands: (match) => progressionActions.countHands({ ...match, authState }),
    applyMatchEnd: ({ outcome, ...match }) =>
      progressionActions.applyMatchEnd(outcome, { ...match, authState, tierIdOverride: tableTier }),
    considerInterstitial: () =>
      void loadInterstitials()
        .then((ads) => ads.serveMatchEndInterstitial(matchSummary))
        .catch(() => {}),
    stageSummary: (summary, played) => {
      stageMatchSummaryEnvelope(summary)
      saveMatchLog({ ...played, tableTier, userId: owner })
    },
    // Replaces the table in the history, because "back" would start a new match.
    openSummary: () => navigate(matchSummary, { replace: true }),
  }
  const game = useLocalMatch({ mode, continuationVote, settings, level, avatarUrl, services })
  useMatchReward({ ...game.reward, owner, tableTier })

  const { phase, view } = game
  const isOver = view.scorecard?.isMatchOver ?? false
  const { cardHint } = useLocalRecord(tableHintSettings)
  const handlers = buildLocalTableHandlers(game.callbacks, {
    phase,
    // Replaces the table in the history, because "back" would start a new match.
    onExitToLobby: () => openPage(lobby, { replace: true }),
    onContinuationVoteContinue: () => game.castContinuationVote('continue'),
    onContinuationVoteStop: () => game.castContinuationVote('stop'),
  })

  return (
    <>
      {isDebugging && <ViewportDebugChip />}
      <TableFrame>
        <HostedTable
          state={view}
          on={handlers}
          tableTier={tableTier}
          matchRecord={mode === 'practice' ? PRACTICE : undefined}
          suggestedCardId={cardHint ? game.suggestedCardId : null}
        />
      </TableFrame>
      <TableNotices seats={view.seats} trumpOpening={game.trumpOpeningNotice} bidResult={game.bidResultNotice} />
      {mode === 'match' && <MatchBadge />}
      <LazyExtra code={CARD_POINTS_CHIP} props={{}} />
      {mode === 'practice' && (
        <PracticeHint hintKey={practiceTipFor(phase, view.currentBid?.team === 'B' ? view : null)} />
      )}
      <div className="table-language" data-testid="game-premium-lang-overlay">
        <LanguageSelector compact testId="game-premium-language-selector" />
      </div>
      <LobbyPill />
      <LeaveConfirmation isMatchRunning={!isOver} lobby={lobby} />
    </>
  )
}
