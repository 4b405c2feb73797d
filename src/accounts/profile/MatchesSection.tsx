/*
 * Lists the stored matches of one game as cards, or three placeholder rows if there are none. The
 * page that uses it supplies the texts, the test ids and the heading style, so the same section
 * can serve different games and layouts. The guest note depends on `isGuest` alone and appears
 * under a filled history as well as under an empty one.
 */
import { Banner } from '../../shell/controls/Banner'
import { HeroHead } from '../../shell/controls/HeroHead'
import type { ProductId } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { MATCH_HISTORY, MATCH_HISTORY_LIMIT } from '../career/matchHistory'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useMissingHistoryNote } from '../career/useMissingHistoryNote'
import { MatchHistoryCard } from '../tiers/MatchHistoryCard'
import './MatchesSection.css'

type MatchesSectionProps = {
  isGuest: boolean
  gameId?: ProductId
  /**
   * Number of cards to show at most. The stored history is not shortened by it.
   */
  limit?: number
  /** Text between the numbers of lifelines of the two teams, such as "—". */
  scoreSeparator?: string
  /** Shows the heading on a golden plate. */
  hasBanner?: boolean
  copy: {
    /** Text for an empty history. */
    emptyText: string
    /** Text after "Guest mode:". */
    guest: string
  }
  /**
   * Base ids. They go through the function from `useTestId` before they reach the page, so pass
   * them without any product-specific change.
   */
  testIds: { heading: string; matches: string; ghosts: string }
}

/** The match history of this device, or empty placeholders before the first match. */
export function MatchesSection(props: MatchesSectionProps) {
  const {
    isGuest,
    gameId = DEFAULT_GAME,
    limit = MATCH_HISTORY_LIMIT,
    scoreSeparator,
    hasBanner,
    copy,
    testIds,
  } = props
  const id = useTestId()
  // Takes entries from the start of the stored list without sorting them: with ten matches and a
  // limit of 3, the first three appear. A limit of 0 shows the placeholders even if matches are
  // stored.
  const items = useLocalRecord(MATCH_HISTORY[gameId]).items.slice(0, limit)
  // If set, this note replaces the usual empty text, and the placeholders say "None here yet"
  // instead of "No match yet", which would be a wrong claim about a player whose matches are
  // missing here.
  const historyNote = useMissingHistoryNote(gameId)
  return (
    <section className="matches-section">
      {hasBanner ? (
        <Banner data-testid={id(testIds.heading)}>Recent Matches</Banner>
      ) : (
        <HeroHead align="start" title={<span data-testid={id(testIds.heading)}>Recent Matches</span>} />
      )}
      {items.length > 0 ? (
        <ul className="matches-grid" data-testid={id(testIds.matches)}>
          {items.map((record, index) => (
            <MatchHistoryCard key={record.id} {...{ record, index, scoreSeparator }} testId={id('profile-match')} />
          ))}
        </ul>
      ) : (
        <>
          <ul className="match-ghosts" data-testid={id(testIds.ghosts)}>
            {[1, 2, 3].map((n) => (
              <li key={n} className="v-row match-ghost" data-testid={id(`profile-match-ghost-${n}`)} aria-hidden="true">
                <span>—</span>
                <span className="match-ghost-suit">♠</span>
                <b>— · —</b>
                <small>{historyNote ? 'None here yet' : 'No match yet'}</small>
              </li>
            ))}
          </ul>
          <p className="v-note" data-testid={id('profile-matches-empty')}>
            {historyNote ?? copy.emptyText}
          </p>
        </>
      )}
      {isGuest && (
        <p className="v-note" data-testid={id('profile-guest-sync-note')}>
          <strong>Guest mode:</strong> {copy.guest}
        </p>
      )}
    </section>
  )
}
