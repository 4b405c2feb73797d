import type { TableSeat, TableTrickCard } from '../../engine/view/tableView'

interface TrickWordsProps {
  trick: readonly TableTrickCard[]
  seats: readonly TableSeat[]
}

/** The trick for players who hear the table: each card is read out as it is played. */
export function TrickWords({ trick, seats }: TrickWordsProps) {
  return (
    <ol className="v-unseen" aria-live="polite" aria-label="Trick" data-testid="trick-words">
      {trick.map(({ ownerId, card, visibility }) => (
        <li key={ownerId}>
          {seats.find((seat) => seat.id === ownerId)?.name ?? ownerId}:{' '}
          {visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : `${card.rank} of ${card.suit}`}
        </li>
      ))}
    </ol>
  )
}
