import { ZozeCardFace } from '../cards/ZozeCardFace'
import { ME } from '../match/zozeRoster'
import type { ZozeMatchState, ZozePlayedCard } from '../rules/zozeState'
import { zozeSeatPosition } from './zozeSeatPosition'
import './ZozeTrickArea.css'

/** The cards of the current trick. The last trick stays visible until the first card of the next one is played. */
export function ZozeTrickArea({ match }: { match: ZozeMatchState }) {
  const played = match.currentTrick?.playedCards ?? []
  const last = match.completedTricks.at(-1)
  const key = `${match.dastIndex}-${last?.trickIndex}`
  return (
    <>
      {last && played.length < 2 && (
        <div
          key={key}
          className="zoze-trick zoze-trick--last"
          data-testid={played.length === 0 ? 'zoze-last-trick' : undefined}
          data-taken-to={played.length > 0 ? zozeSeatPosition(last.winnerSeat, ME) : undefined}
          aria-hidden={played.length > 0 || undefined}
        >
          {last.playedCards.map((card) => (
            <TrickCard key={card.seat} played={card} isWinner={card.seat === last.winnerSeat} />
          ))}
        </div>
      )}
      <div className="zoze-trick" data-testid="zoze-trick-area">
        {played.map((card) => (
          <TrickCard key={card.card.id} played={card} testId={`zoze-trick-card-${card.seat}`} />
        ))}
      </div>
    </>
  )
}

function TrickCard(props: { played: ZozePlayedCard; isWinner?: boolean; testId?: string }) {
  const { played, isWinner, testId } = props
  return (
    <div
      className="zoze-trick__card"
      data-from={zozeSeatPosition(played.seat, ME)}
      data-winner={isWinner || undefined}
      data-testid={testId}
    >
      <ZozeCardFace card={played.card} />
    </div>
  )
}
