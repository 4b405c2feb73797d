import { useLocalRecord } from '../../shell/storage/localRecord'
import { MATCH_HISTORY } from '../career/matchHistory'
import { DEFAULT_GAME } from '../career/perGame'
import { MatchHistoryCard } from '../tiers/MatchHistoryCard'
import './MatchesSection.css'

/** All matches that this device remembers; before the first one, the places where they will stand. */
export function MatchesSection({ isGuest }: { isGuest: boolean }) {
  const { items } = useLocalRecord(MATCH_HISTORY[DEFAULT_GAME])
  return (
    <section className="matches-section">
      <h2 data-testid="pp-section-banner-matches">Recent Matches</h2>
      {items.length > 0 ? (
        <ul className="matches-grid" data-testid="profile-matches-grid">
          {items.map((record, index) => (
            <MatchHistoryCard key={record.id} record={record} index={index} testId="profile-match" />
          ))}
        </ul>
      ) : (
        <>
          <ul data-testid="profile-matches-ghost-grid">
            {[1, 2, 3].map((n) => (
              <li key={n} className="match-ghost" data-testid={`profile-match-ghost-${n}`} aria-hidden="true">
                <span className="match-ghost-pill">—</span>
                <span className="match-ghost-suit">♠</span>
                <b>— · —</b>
                <small>No match yet</small>
              </li>
            ))}
          </ul>
          <p data-testid="profile-matches-empty">
            No matches yet. Your most recent results will appear here once you finish a hand.
          </p>
        </>
      )}
      {isGuest && (
        <p data-testid="profile-guest-sync-note">
          <strong>Guest mode:</strong> match history is kept on this device only. Sign in to sync results, daily
          bonuses, and achievements across devices.
        </p>
      )}
    </section>
  )
}
