import { ZozeCardFace } from '../cards/ZozeCardFace'
import { LOCAL_SEAT } from '../match/zozeRoster'
import type { ZozeMatchState, ZozePlayedCard } from '../rules/zozeState'
import { zozeSeatPosition } from './zozeSeatPosition'
import './ZozeTrickArea.css'

/** The cards of the current trick. The last trick stays visible until the first card of the next one is played. */
export function ZozeTrickArea({ match }: { match: ZozeMatchState }) {
  const playedCards = match.currentTrick?.playedCards ?? []
  const lastTrick = match.completedTricks.at(-1)
  const key = `${match.dastIndex}-${lastTrick?.trickIndex}`
  return (
    <>
      {lastTrick && playedCards.length < 2 && (
        <div
          key={key}
          className="zoze-trick zoze-trick--last"
          data-testid={playedCards.length === 0 ? 'zoze-last-trick' : undefined}
          data-taken-to={playedCards.length > 0 ? zozeSeatPosition(lastTrick.winnerSeat, LOCAL_SEAT) : undefined}
          aria-hidden={playedCards.length > 0 || undefined}
        >
          {lastTrick.playedCards.map((card) => (
            <TrickCard key={card.seat} played={card} isWinner={card.seat === lastTrick.winnerSeat} />
          ))}
        </div>
      )}
      <div className="zoze-trick" data-testid="zoze-trick-area">
        {playedCards.map((card) => (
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
      data-from={zozeSeatPosition(played.seat, LOCAL_SEAT)}
      data-winner={isWinner || undefined}
      data-testid={testId}
    >
      <ZozeCardFace card={played.card} />
    </div>
  )
}
