/*
 * Shows the ladders of the catalogue as a grid of cards, in catalogue order. A tap on a card hands
 * its whole scope object to `onPick`. No selection is kept here, so the parent decides what opens.
 */
import { Chip } from '../../shell/controls/Card'
import { LADDER_SCOPES, type LadderScope } from '../ladder/ladderCatalogue'
import { LadderScopeIcon, LeaderboardIconDefs } from './LadderScopeIcon'

/** List of all ladders. */
export const ScopeHub = ({ onPick }: { onPick: (scope: LadderScope) => void }) => (
  <section className="ladders-hub" aria-label="Leaderboard scope overview" data-testid="leaderboards-hub">
    <LeaderboardIconDefs />
    <ul className="ladders-grid" data-testid="leaderboards-scope-grid">
      {LADDER_SCOPES.map((scope) => (
        <li key={scope.id}>
          <ScopeCard scope={scope} onPick={() => onPick(scope)} />
        </li>
      ))}
    </ul>
  </section>
)

function ScopeCard({ scope: { id, title, summary, liveScope }, onPick }: { scope: LadderScope; onPick: () => void }) {
  // A scope without a `liveScope` has no ladder to open, so its card is disabled and cannot call
  // `onPick`. `undefined` makes React leave `data-lifts` out, while `false` would be written as
  // the text "false".
  const isLive = liveScope !== null
  return (
    <button
      type="button"
      className="v-card v-tile ladders-card"
      data-lifts={isLive || undefined}
      aria-label={isLive ? `${title} — open ladder` : `${title} — ${summary} — coming soon`}
      disabled={!isLive}
      onClick={onPick}
      data-testid={`leaderboards-scope-card-${id}`}
    >
      {!isLive && <Chip className="ladders-soon">Soon</Chip>}
      <LadderScopeIcon scopeId={id} />
      <strong className="v-heading">{title}</strong>
      <span className="v-note">{summary}</span>
      <span className="v-note ladders-card-go">View →</span>
    </button>
  )
}
