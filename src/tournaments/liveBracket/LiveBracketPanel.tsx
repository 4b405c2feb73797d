/*
 * Shows one bracket of an event: a title, a status pill and either a placeholder or the rounds
 * with a ranking. The panel chooses the phase, subscribes to its bracket through `useLiveBracket`
 * and asks `usePlayerNames` for the names of everybody in the matches and the ranking.
 * `panelContentOf` then turns the result into pill and body. It combines two separate statuses,
 * that of the live connection and that of the bracket itself, and its checks depend on their
 * order, since each relies on the cases that the earlier ones have ruled out.
 */
import type { ReactNode } from 'react'
import { useAuth } from '../../accounts/session/useAuth'
import { Chip } from '../../shell/controls/Card'
import type { CalendarEvent } from '../calendar/eventCalendar'
import type { EventBracketRow, EventLeaderboardRow } from './bracketRows'
import { LiveBracketRounds, type PlayerNameProps } from './LiveBracketRounds'
import type { LiveBracketState } from './liveBracketState'
import { useLiveBracket } from './useLiveBracket'
import { usePlayerNames } from './usePlayerNames'
import './LiveBracketPanel.css'

/**
 * Just these two phases have a title, because the panel turns `open` into `cup` and null into
 * `final`. Another phase key would leave the heading empty.
 */
const ACTIVE_TITLES: Readonly<Record<string, string>> = { cup: 'Live Cup Bracket', final: 'Live Final Table' }
const FINISHED_TITLES: Readonly<Record<string, string>> = { cup: 'Cup Bracket', final: 'Final Table' }
const NOT_SEEDED_TEXT = 'Bracket appears here once registration closes and the seeding writer fires.'
const LOADING_TEXT = 'Looking for the bracket…'
const NO_RESULT_TEXT = 'No result of this event is known yet.'
const CANCELLED_TEXT = 'This event was cancelled. Every entry fee was given back.'
const FINAL_NEXT_TEXT = 'Four pairs are in this cup, so they meet at the Final Table right away.'
const NOT_PLAYED_TEXT = 'This cup was not played.'
const LOADING_FAILED_TEXT = "Couldn't load the live bracket right now. Try again in a moment."
/**
 * The heading of the ranking contains the words "Top 5" as fixed text and has to change together
 * with this number.
 */
const MAX_RANKS = 5

export type LiveBracketPanelProps = {
  event: CalendarEvent
  /** Key of the current or next phase; null after the end of the event. */
  currentPhaseKey: string | null
  /**
   * Affects just the choice of the phase. The text about a cancellation depends on the status of
   * the loaded bracket.
   */
  isCancelled?: boolean
  /** Whether the player has paid the entry fee. Only paying players see that a cup was cancelled. */
  hasPaid?: boolean
}

/**
 * Shows the bracket of the current or next phase. The open round has no bracket, so the bracket of the cup is shown
 * instead. After the event the panel shows the final. For a cancelled event it always shows the cup.
 */
export function LiveBracketPanel({ event, currentPhaseKey, isCancelled, hasPaid = false }: LiveBracketPanelProps) {
  const { user } = useAuth()
  // `open` gives `cup`, `final` stays `final`, and null gives `final`. With `isCancelled` the
  // result is `cup` even when the phase is null.
  const phaseKey = isCancelled || currentPhaseKey === 'open' ? 'cup' : (currentPhaseKey ?? 'final')
  const state = useLiveBracket({ eventSlug: event.slug, phaseKey })
  const isOver = currentPhaseKey === null
  const playerId = user?.id ?? null
  // The list can contain null for missing partners, and it repeats players who appear in several
  // matches.
  const players = state.matches.flatMap((match) => [
    match.p1_user_id,
    match.p1_partner_user_id,
    match.p2_user_id,
    match.p2_partner_user_id,
  ])
  const nameOf = usePlayerNames(event.slug, [...players, ...state.leaderboard.map((row) => row.user_id)], playerId)
  const panelContent = panelContentOf(state, { isOver, hasPaid, playerId, nameOf })
  return (
    <section className="lbp-panel" data-testid="live-bracket-panel" data-live-status={panelContent.status}>
      <header className="lbp-head">
        <h3 className="v-heading">{isOver ? FINISHED_TITLES[phaseKey] : ACTIVE_TITLES[phaseKey]}</h3>
        <Chip tone={panelContent.tone} className="lbp-pill" data-look={panelContent.pill} data-testid="lbp-status-pill">
          <i className="lbp-dot" aria-hidden="true" />
          {panelContent.pill}
        </Chip>
      </header>
      <div className="lbp-body">{panelContent.body}</div>
    </section>
  )
}

/**
 * `status` ends up in `data-live-status`. It is mostly the status of the connection, but becomes
 * `no-bracket` when there is no bracket to show.
 */
type PanelContent = { status: string; pill: string; tone?: 'good' | 'danger'; body: ReactNode }

type PanelContext = PlayerNameProps & { isOver: boolean; hasPaid: boolean }

/**
 * `names` collects `playerId` and `nameOf`, which are passed on unchanged to the rounds and the
 * ranking.
 */
function panelContentOf(state: LiveBracketState, { isOver, hasPaid, ...names }: PanelContext): PanelContent {
  const { status, bracket } = state
  // Loading counts as waiting only while there is no bracket. When one is already known, it stays
  // visible during a new load.
  if (status === 'idle' || (status === 'loading' && !bracket))
    return {
      status,
      pill: 'waiting',
      body: <BracketPlaceholder text={status === 'idle' ? NOT_SEEDED_TEXT : LOADING_TEXT} testId="lbp-empty" />,
    }
  // An error hides a bracket that was loaded before, because this check comes before the bracket
  // is looked at.
  if (status === 'error')
    return {
      status,
      pill: 'live updates unavailable',
      tone: 'danger',
      body: <BracketPlaceholder text={LOADING_FAILED_TEXT} testId="lbp-error" />,
    }
  if (!bracket) {
    const [pill, text] = isOver ? ['no result', NO_RESULT_TEXT] : ['not yet seeded', NOT_SEEDED_TEXT]
    return { status: 'no-bracket', pill, body: <BracketPlaceholder text={text} /> }
  }
  // Players who have not paid read "closed" instead of "cancelled"; other statuses pass through
  // unchanged. The checks below still use `bracket.status`, so the replaced word affects just what
  // is displayed.
  const statusText = bracket.status === 'cancelled' && !hasPaid ? 'closed' : bracket.status
  // A cancelled bracket that already has matches skips this placeholder and is shown in full
  // below.
  if (bracket.status === 'cancelled' && state.matches.length === 0)
    return {
      status,
      pill: statusText,
      body: <BracketPlaceholder text={hasPaid ? CANCELLED_TEXT : NOT_PLAYED_TEXT} testId="lbp-cancelled" />,
    }
  // A completed cup without rounds has nothing to draw. Without this case the panel would show "0
  // rounds" above an empty area.
  if (bracket.status === 'completed' && bracket.total_rounds === 0)
    return { status, pill: 'final table next', body: <BracketPlaceholder text={FINAL_NEXT_TEXT} /> }
  const isLive = status === 'subscribed'
  // After the event the label for the bracket's status wins: a bracket that is still `live` then
  // reads "results being confirmed". Before the end, or for a status without a label, the
  // connection decides: `subscribed` gives "live" in the good tone, everything else gives
  // "polling".
  return {
    status,
    ...((isOver && STATUS_LABELS[statusText]) || (isLive ? LIVE_LABEL : { pill: 'polling' })),
    body: (
      <>
        <BracketMeta bracket={bracket} statusText={statusText} />
        <LiveBracketRounds matches={state.matches} {...names} />
        {state.leaderboard.length > 0 && <Ranking rows={state.leaderboard} {...names} />}
      </>
    ),
  }
}

/**
 * This constant and the labels below may stand after the function that uses them, because it first
 * runs when the panel renders, after the module has loaded.
 */
const LIVE_LABEL = { pill: 'live', tone: 'good' } as const
/**
 * Shared by `scheduled` and `live`: the event is over, but its bracket is not completed yet.
 */
const AWAITED_LABEL = { pill: 'results being confirmed' }
/** Labels for the bracket after the event. */
const STATUS_LABELS: Readonly<Record<string, Pick<PanelContent, 'pill'>>> = {
  scheduled: AWAITED_LABEL,
  live: AWAITED_LABEL,
  completed: { pill: 'result' },
  cancelled: { pill: 'cancelled' },
  closed: { pill: 'closed' },
}

/**
 * Without a `testId` React leaves the attribute out, as in the cases where no bracket exists or
 * the final comes next.
 */
function BracketPlaceholder({ text, testId }: { text: string; testId?: string }) {
  return (
    <div className="lbp-empty v-note" data-testid={testId}>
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

function BracketMeta({ bracket, statusText }: { bracket: EventBracketRow; statusText: string }) {
  const dot = <span aria-hidden="true">·</span>
  return (
    <p className="lbp-meta v-note" data-testid="lbp-meta">
      <span>{bracket.participant_count} entrants</span>
      {dot}
      <span>
        {bracket.total_rounds} {bracket.total_rounds === 1 ? 'round' : 'rounds'}
      </span>
      {dot}
      <span>status {statusText}</span>
    </p>
  )
}

/** The best players, followed by the player's own rank. */
function Ranking({ rows, playerId, nameOf }: PlayerNameProps & { rows: readonly EventLeaderboardRow[] }) {
  // The position in the list decides, not `rank`, so the rows must arrive with the best first. A
  // player in eighth place is added as a sixth entry; a player among the first five appears once.
  const displayedRows = rows.filter((row, index) => index < MAX_RANKS || row.user_id === playerId)
  // Losses have no field of their own. They are the matches played minus those won, so 5 played
  // and 3 won give "3W · 2L".
  return (
    <div className="lbp-ranking" data-testid="lbp-leaderboard">
      <h4 className="v-note">Top 5 · current ranking</h4>
      <ol>
        {displayedRows.map((row) => (
          <li
            key={row.user_id}
            className="v-row v-note"
            data-own={row.user_id === playerId || undefined}
            data-testid={`lbp-lb-${row.user_id}`}
          >
            <b>#{row.rank ?? '—'}</b>
            <span className="lbp-who v-line">{nameOf(row.user_id)}</span>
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
