/*
 * Presents the result of a match from two sources that `GamePage` fills: an envelope, which is
 * taken once, and the match log, which is read when the page mounts. Both are combined into one
 * content object that stays the same while the player turns the pages, and that also supplies the
 * confetti and the text for sharing. The log alone decides on the earnings and the URL for a
 * rematch, and the envelope alone on the offer of bonus coins for an ad. Without either of them
 * the page still renders.
 */
import { useState } from 'react'
import { placementCoins } from '../../economy/catalogues/adPlacements'
import { pendingLevelUp } from '../../economy/levelUp/levelUpEnvelope'
import { loadProgressionState } from '../../economy/progression/progressionRecord'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { getNativePlatform } from '../../shell/device/bridge'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { shareWithFallback } from '../../shell/sharing/shareWithFallback'
import { frontPageOrigin } from '../../shell/sharing/siteOrigin'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { type RewardedGrant, useRewardedAd } from '../../store/ads/useRewardedAd'
import { buildMatchSummary } from '../summary/buildMatchSummary'
import { MatchEarnings } from '../summary/MatchEarnings'
import { MatchSummaryPages } from '../summary/MatchSummaryBody'
import { type MatchLog, readMatchLog } from '../summary/matchLog'
import { type MatchSummaryEnvelope, takeMatchSummaryEnvelope } from '../summary/matchSummaryEnvelope'
import { SummaryConfetti } from '../summary/SummaryConfetti'
import type { SummaryContent } from '../summary/summaryContent'
import { useTakeOnce } from '../summary/useTakeOnce'
import './MatchSummaryPage.css'

/**
 * Created once outside the components, so that each render passes on the same object. The prompt
 * is a named export, which is why `then` has to pick it from the module.
 */
const PUSH_PROMPT = lazyComponent(() =>
  import('../../lobby/notifications/FirstWinPushPrompt').then((m) => m.FirstWinPushPrompt),
)

/** Returns the URL of a new match with the same settings. */
function rematchPath(log: MatchLog | null): string {
  const query = new URLSearchParams()
  // `GamePage` plays a quick match if the URL names no other mode, so "quick" needs no parameter.
  // A log with the mode "match" and no tier gives `/game?mode=match`, and no log at all gives
  // `/game`.
  if (log && log.mode !== 'quick') query.set('mode', log.mode)
  // A practice match is logged without a tier, so its rematch has none in the URL either.
  if (log?.tableTier) query.set('tier', log.tableTier)
  const search = query.toString()
  return search ? `/game?${search}` : '/game'
}

/** The page after a match, with its result and rewards. */
export function MatchSummaryPage() {
  const takenEnvelope = useTakeOnce(takeMatchSummaryEnvelope)
  // The envelope comes wrapped in an object, so that two cases stay apart: nothing has been taken
  // yet, which renders nothing, and there was no envelope to take, which renders the page with
  // `null`.
  return takenEnvelope && <MatchSummary envelope={takenEnvelope.taken} />
}

function MatchSummary({ envelope }: { envelope: MatchSummaryEnvelope | null }) {
  useMusicTrack('match_result_theme')
  // The log and the content are set in state initialisers, so turning a page neither reads the log
  // nor builds the content again. This works because the component mounts only when the envelope
  // has been taken.
  const [log] = useState(readMatchLog)
  const levelUp = useLocalRecord(pendingLevelUp)
  const [content] = useState(() => buildMatchSummary(envelope, log))
  const [page, showPage] = useState(0)
  const rematchUrl = rematchPath(log)
  // The player's own team is "A" here, as in `resultText`. A draw has the winner `null` and gets
  // no confetti.
  const isCelebrated = content.isSample || content.winner === 'A'

  // Both links to a new match replace this page in the history, so "back" does not lead from the
  // new match to the old result. The link beside the earnings needs a log, the one in the closing
  // part does not.
  return (
    <>
      <PremiumPageShell
        title="Match Summary"
        subtitle={content.isSample ? 'Best of 10 · Sample view' : undefined}
        backTo="/lobby"
        noScroll
        testId="match-summary-page"
      >
        {isCelebrated && <SummaryConfetti isFaint={page > 0} />}
        <MatchSummaryPages
          content={content}
          onPageChange={showPage}
          afterScore={
            log && (
              <div className="ms-earned">
                <MatchEarnings log={log} />
                <ButtonLink tone="gold" to={rematchUrl} replace data-testid="ms-play-again">
                  Play again
                </ButtonLink>
              </div>
            )
          }
          closing={
            <>
              <MatchBonus envelope={envelope} />
              <nav className="ms-ctas">
                <ButtonLink tone="gold" to={rematchUrl} replace data-testid="ms-cta-rematch">
                  ↻ Rematch
                </ButtonLink>
                <ButtonLink to="/lobby" data-testid="ms-cta-lobby">
                  ⌂ Back to Lobby
                </ButtonLink>
                <ShareResult content={content} />
              </nav>
            </>
          }
        />
      </PremiumPageShell>
      {/* The request for push notifications waits until the dialog for a new level is closed. */}
      {levelUp === null && <LazyExtra code={PUSH_PROMPT} props={{ wonMatches: loadProgressionState().wonMatches }} />}
    </>
  )
}

/**
 * The keys are the outcomes that `MatchBonus` looks up. The placement ids must be the same as in
 * its `useRewardedAd` calls, or a label would promise the coins of another placement.
 */
const BONUSES = {
  win: {
    title: 'Make it Sweeter',
    line: 'Watch a short ad and pocket bonus Coins. Optional, server-verified, frequency-capped.',
    label: `+${placementCoins('post_match_coin_boost')} Bonus Coins`,
    testId: 'ms-ad-coin-boost',
  },
  loss: {
    title: 'Comeback Coins',
    line: 'A tough hand — soften the loss with bonus Coins. Optional, server-verified, frequency-capped.',
    label: `+${placementCoins('post_match_loss_consolation')} Comeback Coins`,
    testId: 'ms-ad-loss-consolation',
  },
} as const

function MatchBonus({ envelope }: { envelope: MatchSummaryEnvelope | null }) {
  const { identity, applyServerWallet, retry } = usePlayerWallet()
  // Stays `null` without an envelope, for a match that is not eligible, and for a draw, which has
  // no entry in `BONUSES`.
  const outcome = envelope?.eligibleForRewards && envelope.outcome !== 'draw' ? envelope.outcome : null
  const offer = {
    platformAndroidNative: getNativePlatform() === 'android',
    identity,
    onGranted: ({ coinsBalanceAfter }: RewardedGrant) => {
      // A grant can come without a balance, and then there is nothing to apply. The comparison
      // with `null` lets a balance of 0 through. `retry` runs in both cases.
      if (coinsBalanceAfter !== null) applyServerWallet({ coins: coinsBalanceAfter })
      retry()
    },
  }
  // Hooks must run in the same order on each render, so both placements are set up, although at
  // most one is enabled. For the same reason the early return comes after them.
  const ads = {
    win: useRewardedAd({ ...offer, placementId: 'post_match_coin_boost', enabled: outcome === 'win' }),
    loss: useRewardedAd({ ...offer, placementId: 'post_match_loss_consolation', enabled: outcome === 'loss' }),
  }
  if (!outcome) return null
  const { title, line, label, testId } = BONUSES[outcome]
  const { state, trigger } = ads[outcome]
  return (
    <Card className="ms-bonus" data-testid="ms-rewarded-section" data-outcome={outcome}>
      <div>
        <h3 className="v-heading">{title}</h3>
        <p>{line}</p>
      </div>
      <RewardedAdCta state={state} onTrigger={trigger} mainLabel={label} testId={testId} />
    </Card>
  )
}

function resultText({ isSample, winner, teams, hands }: SummaryContent): string {
  if (isSample) return 'Four players, two teams, one table: play 304 with me at Velmora 304.'
  const verb = winner === null ? 'drew' : winner === 'A' ? 'won' : 'lost'
  // The leading space belongs to this part, so the sentence stays correct when there are no hands
  // and it is empty. One hand gives " over 1 hand", seven give " over 7 hands".
  const handsText = hands.length > 0 ? ` over ${hands.length} ${hands.length === 1 ? 'hand' : 'hands'}` : ''
  return `I ${verb} a match of 304 by ${teams.A.score} lifelines to ${teams.B.score}${handsText}. Your turn at Velmora 304!`
}

function ShareResult({ content }: { content: SummaryContent }) {
  const [isCopied, showCopied] = useTimedFlag(2400)
  const share = async () => {
    const outcome = await shareWithFallback({
      title: 'Velmora 304',
      text: resultText(content),
      url: frontPageOrigin(),
    })
    // Only copying needs the label as feedback, which goes back after 2400 ms. Other outcomes
    // leave the button as it is.
    if (outcome === 'copied') showCopied()
  }
  return (
    <Button data-testid="ms-cta-share" onClick={share}>
      {isCopied ? '✓ Copied' : '⤴ Share Result'}
    </Button>
  )
}
