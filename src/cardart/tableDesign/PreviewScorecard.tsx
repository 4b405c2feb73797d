/*
 * Shows the result of a finished hand over the table: the outcome, one block per team, the facts
 * of the bid and a button to go on. The variant selects the heading and also the tone of the
 * result badge. Nothing is calculated here: points, lives and texts arrive ready to display, and
 * the component keeps no state.
 */
import type { PreviewTeam } from './previewPlayers'
import './PreviewScorecard.css'

/**
 * The keys of this object define the accepted variants, so a new outcome needs an entry here
 * before callers can pass it.
 */
const OUTCOMES = { success: 'Bidder team wins', failure: 'Bidder team falls' } as const

export interface PreviewTeamScore {
  team: PreviewTeam
  label: string
  points: number
  /**
   * Finished text, such as "10 → 8 ( −2 )", and not a number.
   */
  lives: string
  /**
   * Passed on as a data attribute only. It is not derived from lives, so the caller must keep the
   * two in agreement.
   */
  deltaKind: 'zero' | 'minus'
  isBidder?: boolean
}

export interface PreviewScorecardProps {
  variant: keyof typeof OUTCOMES
  winnerLine: string
  teamA: PreviewTeamScore
  teamB: PreviewTeamScore
  meta: { bid: number; bidder: string; trump: string; result: string }
  /**
   * Displayed as given. No timer runs here, so a countdown needs the caller to pass a new number
   * each second.
   */
  nextHandSeconds: number
  /**
   * Called by the button only; reaching zero seconds does not trigger it.
   */
  onNext?: () => void
}

export function PreviewScorecard({
  variant,
  winnerLine,
  teamA,
  teamB,
  meta,
  nextHandSeconds,
  onNext,
}: PreviewScorecardProps) {
  return (
    <div className="vp-cover" data-testid="v304-scorecard">
      <section className="vp-score vp-plate" data-variant={variant}>
        <header>
          <span className="vp-score__fleuron">❦</span>
          <div>
            <p className="vp-eyebrow">Hand complete</p>
            <h2>{OUTCOMES[variant]}</h2>
          </div>
          <span className="vp-score__fleuron">❦</span>
          <p>{winnerLine}</p>
        </header>
        <div className="vp-score__teams">
          <TeamScore {...teamA} />
          <TeamScore {...teamB} />
        </div>
        <dl className="vp-score__meta">
          <ValueBadge name="Bid" value={meta.bid} tone="gold" />
          <ValueBadge name="Bidder" value={meta.bidder} />
          <ValueBadge name="Trump" value={meta.trump} />
          <ValueBadge name="Result" value={meta.result} tone={variant} />
        </dl>
        <footer>
          <p>
            Next hand in <b>{nextHandSeconds}</b>
          </p>
          <button type="button" className="vp-button vp-button--leaf" data-testid="v304-btn-next" onClick={onNext}>
            Continue ▸
          </button>
        </footer>
      </section>
    </div>
  )
}

/**
 * The caller spreads a whole PreviewTeamScore into these props. A team without isBidder counts as
 * false, which drops the BIDDER label but still writes data-bidder="false".
 */
function TeamScore({ team, label, points, lives, deltaKind, isBidder = false }: PreviewTeamScore) {
  return (
    <div
      className="vp-team-score"
      data-testid={`v304-score-block-${team}`}
      data-team={team}
      data-bidder={isBidder}
      data-delta={deltaKind}
    >
      {isBidder && <span className="vp-team-score__bidder">BIDDER</span>}
      <h3>{label}</h3>
      <dl>
        <div className="vp-team-score__row">
          <dt>Hand points</dt>
          <dd className="vp-team-score__points">{points}</dd>
        </div>
        <div className="vp-team-score__row">
          <dt>Lives</dt>
          <dd className="vp-team-score__lives">{lives}</dd>
        </div>
      </dl>
    </div>
  )
}

/**
 * Without a tone, React leaves the data-tone attribute out altogether.
 */
function ValueBadge({ name, value, tone }: { name: string; value: string | number; tone?: string }) {
  return (
    <div data-tone={tone}>
      <dt>{name}</dt>
      <dd>{value}</dd>
    </div>
  )
}
