import type { ReactNode } from 'react'
import { Chip } from '../../shell/controls/Card'
import type { CalendarEvent } from '../calendar/eventCalendar'
import type { EventBracketRow, EventLeaderboardRow } from './bracketRows'
import { LiveBracketRounds } from './LiveBracketRounds'
import { type LiveBracketState, shortUserId } from './liveBracketState'
import { useLiveBracket } from './useLiveBracket'
import './LiveBracketPanel.css'

const TITLES: Readonly<Record<string, string>> = { cup: 'Live Cup Bracket', final: 'Live Final Table' }
const NOT_YET = 'Bracket appears here once registration closes and the seeding writer fires.'
const FAILED = "Couldn't load the live bracket right now. Try again in a moment."
const SHOWN_PLACES = 5

type LiveBracketPanelProps = { event: CalendarEvent; currentPhaseKey: string | null }

/** The bracket of the phase that is on, or comes next. During the open round that is the cup. */
export function LiveBracketPanel({ event, currentPhaseKey }: LiveBracketPanelProps) {
  const phaseKey = currentPhaseKey === 'open' ? 'cup' : currentPhaseKey
  const state = useLiveBracket({ eventSlug: event.slug, phaseKey })
  const view = viewOf(state)
  return (
    <section className="lbp-panel" data-testid="live-bracket-panel" data-live-status={view.status}>
      <header className="lbp-head">
        <h3 className="lbp-title">{TITLES[phaseKey ?? ''] ?? 'Live Bracket'}</h3>
        <Chip tone={view.tone} className="lbp-pill" data-look={view.pill} data-testid="lbp-status-pill">
          <i className="lbp-dot" aria-hidden="true" />
          {view.pill}
        </Chip>
      </header>
      <div className="lbp-body">{view.body}</div>
    </section>
  )
}

type View = { status: string; pill: string; tone?: 'good' | 'danger'; body: ReactNode }

function viewOf(state: LiveBracketState): View {
  const { status, bracket } = state
  if (status === 'idle' || (status === 'loading' && !bracket))
    return { status, pill: 'waiting', body: <Silhouette text={NOT_YET} testId="lbp-empty" /> }
  if (status === 'error')
    return {
      status,
      pill: 'live updates unavailable',
      tone: 'danger',
      body: <Silhouette text={FAILED} testId="lbp-error" />,
    }
  if (!bracket) return { status: 'no-bracket', pill: 'not yet seeded', body: <Silhouette text={NOT_YET} /> }
  const isLive = status === 'subscribed'
  return {
    status,
    pill: isLive ? 'live' : 'polling',
    tone: isLive ? 'good' : undefined,
    body: (
      <>
        <MetaLine bracket={bracket} />
        <LiveBracketRounds matches={state.matches} />
        {state.leaderboard.length > 0 && <Ranking rows={state.leaderboard.slice(0, SHOWN_PLACES)} />}
      </>
    ),
  }
}

function Silhouette({ text, testId }: { text: string; testId?: string }) {
  return (
    <div className="lbp-empty" data-testid={testId}>
      <svg viewBox="0 0 120 52" className="lbp-silhouette" aria-hidden="true">
        <path d="M44 7h10v12H44M44 33h10v12H44M54 13h12v26H54M66 26h12" />
        {[2, 14, 28, 40].map((y) => (
          <rect key={y} x="4" y={y} width="40" height="10" rx="3" />
        ))}
        <path d="m88 17 2.7 6 6.5.7-4.9 4.3 1.4 6.4-5.7-3.3-5.7 3.3 1.4-6.4-4.9-4.3 6.5-.7Z" />
      </svg>
      <p>{text}</p>
    </div>
  )
}

function MetaLine({ bracket }: { bracket: EventBracketRow }) {
  const dot = <span aria-hidden="true">·</span>
  return (
    <p className="lbp-meta" data-testid="lbp-meta">
      <span>{bracket.participant_count} entrants</span>
      {dot}
      <span>{bracket.total_rounds} rounds</span>
      {dot}
      <span>status {bracket.status}</span>
    </p>
  )
}

function Ranking({ rows }: { rows: readonly EventLeaderboardRow[] }) {
  return (
    <div className="lbp-ranking" data-testid="lbp-leaderboard">
      <h4>Top 5 · current ranking</h4>
      <ol>
        {rows.map((row) => (
          <li key={row.user_id} data-testid={`lbp-lb-${row.user_id}`}>
            <b>#{row.rank ?? '—'}</b>
            <span className="lbp-who">{shortUserId(row.user_id)}</span>
            <span>{row.score} pts</span>
            <span>
              {row.matches_won}W · {row.matches_played - row.matches_won}L
            </span>
          </li>
        ))}
      </ol>
    </div>
  )
}
