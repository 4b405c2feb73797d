import { HeroHead } from '../../shell/controls/HeroHead'
import type { ProductId } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { listMatchHistory, MATCH_HISTORY } from '../career/matchHistory'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useMissingHistoryNote } from '../career/useMissingHistoryNote'
import { MatchHistoryCard } from './MatchHistoryCard'
import './MatchHistoryStrip.css'

type MatchHistoryStripProps = { limit?: number; gameId?: ProductId }

/** A row with the latest matches of a game, the newest first. */
export function MatchHistoryStrip({ limit = 8, gameId = DEFAULT_GAME }: MatchHistoryStripProps) {
  useLocalRecord(MATCH_HISTORY[gameId])
  const matches = listMatchHistory(limit, gameId)
  const historyNote = useMissingHistoryNote(gameId)
  return (
    <section className="match-strip" data-testid="match-history-strip" aria-label="Recent matches">
      <HeroHead align="start" eyebrow="Career" title="Recent Matches" />
      {matches.length === 0 ? (
        <div className="v-row match-strip-empty" data-testid="match-history-empty">
          <span aria-hidden="true">◇</span> {historyNote ?? 'No matches yet — play a hand to start your story.'}
        </div>
      ) : (
        <ul>
          {matches.map((record, index) => (
            <MatchHistoryCard key={record.id} record={record} index={index} />
          ))}
        </ul>
      )}
    </section>
  )
}
