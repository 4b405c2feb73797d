import { useMemo, useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { useProfileAvatar } from '../../accounts/avatar/useProfileAvatar'
import { levelFromXp } from '../../accounts/career/levels'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { PlayerProfileSheet } from '../../accounts/profile/PlayerProfileSheet'
import { profileSeatOf } from '../../accounts/profile/profileSeatOf'
import { avatarUrlFromAuthUser } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { isTableTierId, type TableTierId } from '../../economy/catalogues/tableTiers'
import { useActiveDeck } from '../../economy/decks/useActiveDeck'
import { type LevelUpEnvelope, levelUpEnvelopeOf, stageLevelUpEnvelope } from '../../economy/levelUp/levelUpEnvelope'
import { stageMatchSummaryEnvelope } from '../../economy/levelUp/matchSummaryEnvelope'
import { progressionActions } from '../../economy/progression/progressionActions'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { useWallet } from '../../economy/wallet/useWallet'
import { areBalancesKnown } from '../../economy/wallet/walletSnapshot'
import { isMatchMode, isPracticeMode } from '../../engine/practice/matchMode'
import { practiceTipFor } from '../../engine/practice/practiceTips'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import { buildLocalTableHandlers } from '../../engine/view/localTableHandlers'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { LanguageSelector } from '../../shell/strings/LanguageSelector'
import { serveMatchEndInterstitial } from '../../store/ads/interstitialPacing'
import { RotatePrompt } from '../frame/RotatePrompt'
import { useBuildInfo } from '../frame/useBuildInfo'
import { useTableSound } from '../frame/useTableSound'
import { ViewportDebugChip } from '../frame/ViewportDebugChip'
import type { LocalMatchMode } from '../match/matchReports'
import { type LocalMatchServices, useLocalMatch } from '../match/useLocalMatch'
import { BidResultNotice } from '../panels/BidResultNotice'
import { TrumpOpeningNotice } from '../panels/TrumpOpeningNotice'
import { PlayTable } from '../play/PlayTable'
import { CardPointsHelper } from '../practice/CardPointsHelper'
import { PracticeHint } from '../practice/PracticeHint'
import { keepMatchStory } from '../summary/matchStory'
import '../frame/TableExtras.css'

declare global {
  interface Window {
    /** Browser tests let a match run faster by it. */
    __v304_clockScale?: number
  }
}

function modeOf(query: URLSearchParams): LocalMatchMode {
  if (isPracticeMode(query)) return 'practice'
  return isMatchMode(query) ? 'match' : 'quick'
}

/** A match on this device against three computer players. */
export function GamePage() {
  const [query] = useSearchParams()
  const mode = modeOf(query)
  const asked = query.get('tier')
  const tableTier = mode !== 'practice' && isTableTierId(asked) ? asked : undefined
  // Another mode is another match: a reward is never played for with the time that practice gives.
  return <LocalTable key={mode} mode={mode} tableTier={tableTier} />
}

interface LocalTableProps {
  mode: LocalMatchMode
  tableTier?: TableTierId
}

function usePlayer() {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  const authUserId = status === 'authenticated' && user ? user.id : null
  const isSignedIn = authUserId !== null
  const { avatarUrl } = useProfileAvatar(authUserId, avatarUrlFromAuthUser(user))
  const wallet = useWallet({ isSignedIn, authUserId, guestId: identity.guestId })
  const isLevelKnown = wallet.economyEnabled && areBalancesKnown(wallet)
  return { authUserId, isSignedIn, avatarUrl, level: isLevelKnown ? levelFromXp(wallet.wallet.xp) : null }
}

function LocalTable({ mode, tableTier }: LocalTableProps) {
  const navigate = useNavigate()
  const { authUserId, isSignedIn, avatarUrl, level } = usePlayer()
  const { isSoundOn, toggleSound } = useTableSound()
  const [deckId] = useActiveDeck()
  const build = useBuildInfo()
  const [tappedSeat, setTappedSeat] = useState<SeatId | null>(null)
  useMusicTrack()
  const [{ isDebugging, continuationVote, clockScale }] = useState(() => {
    const query = new URLSearchParams(window.location.search)
    return {
      isDebugging: query.get('debug') === '1',
      continuationVote: query.get('continuationVote') === '1',
      clockScale: window.__v304_clockScale,
    }
  })

  const services: LocalMatchServices<LevelUpEnvelope> = {
    applyMatchEnd: ({ outcome, ...match }, onLevelUp) =>
      progressionActions.applyMatchEnd(outcome, {
        ...match,
        authState: isSignedIn ? 'signed' : 'guest',
        tierIdOverride: tableTier,
        onResult: (result) => {
          const levelUp = levelUpEnvelopeOf(result, outcome)
          if (levelUp) onLevelUp(levelUp)
        },
      }),
    considerInterstitial: serveMatchEndInterstitial,
    stageLevelUp: stageLevelUpEnvelope,
    stageSummary: (summary, played) => {
      stageMatchSummaryEnvelope(summary)
      keepMatchStory({ ...played, tableTier, userId: authUserId })
    },
    // In place of the table: Back must not deal a new match.
    openSummary: () => navigate('/match-summary', { replace: true }),
  }
  const game = useLocalMatch({ mode, continuationVote, clockScale, level, avatarUrl, services })
  useMatchReward({ ...game.reward, isSignedIn, authUserId, tableTier })

  const { phase, seatNames, trumpOpeningNotice, bidResultNotice } = game
  const view = useMemo(
    () => ({
      ...game.view,
      seats: game.view.seats.map((seat) => (seat.id === 'P1' && authUserId ? { ...seat, authUserId } : seat)),
      cornerControls: { soundOn: isSoundOn, reactionTrayOpen: false, reactionGlyphs: [], floatingReaction: null },
    }),
    [game.view, authUserId, isSoundOn],
  )
  const handlers = buildLocalTableHandlers(game.callbacks, {
    phase,
    onExitToLobby: () => navigate('/lobby'),
    onToggleMute: toggleSound,
    onTapSeat: setTappedSeat,
    onContinuationVoteContinue: () => game.castContinuationVote('continue'),
    onContinuationVoteStop: () => game.castContinuationVote('stop'),
  })

  return (
    <>
      <RotatePrompt />
      {isDebugging && <ViewportDebugChip />}
      <main className="table-host" data-testid="playtable-host" data-build={build?.sha}>
        <PlayTable state={view} on={handlers} deckId={deckId} tableTier={tableTier} />
      </main>
      <TrumpOpeningNotice
        notice={trumpOpeningNotice}
        ownerName={trumpOpeningNotice ? seatNames[trumpOpeningNotice.owner] : ''}
      />
      <BidResultNotice
        notice={bidResultNotice}
        bidderName={bidResultNotice ? seatNames[bidResultNotice.bidder] : ''}
        localTeam={TEAM_OF_SEAT.P1}
        localSeat="P1"
      />
      <PlayerProfileSheet seat={profileSeatOf(view.seats, tappedSeat)} onClose={() => setTappedSeat(null)} />
      {mode === 'match' && (
        <div
          className="match-badge"
          data-testid="game-match-mode-badge"
          role="status"
          aria-label="Match Mode — ranked championship"
        >
          Match
        </div>
      )}
      <CardPointsHelper />
      {mode === 'practice' && <PracticeHint hintKey={practiceTipFor(phase)} />}
      <div className="table-language" data-testid="game-premium-lang-overlay">
        <LanguageSelector compact testId="game-premium-language-selector" />
      </div>
      <div className="lobby-pill" data-testid="game-premium-exit-overlay">
        <Link to="/lobby" data-testid="game-premium-exit-pill" title="Exit to lobby" aria-label="Exit to lobby">
          <svg width="14" height="14" viewBox="0 0 14 14" aria-hidden="true">
            <path d="M9 2 4 7l5 5" />
          </svg>
          Lobby
        </Link>
      </div>
    </>
  )
}
