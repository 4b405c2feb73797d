import type { TableSeat, TableTrickCard } from '../../engine/view/tableView'
import { cardName } from '../hand/cardNames'

interface TrickListProps {
  trick: readonly TableTrickCard[]
  seats: readonly TableSeat[]
}

/** The cards of the current trick as a list, for players who read the table with a screen reader. */
export function TrickList({ trick, seats }: TrickListProps) {
  return (
    <ol className="v-unseen" aria-label="Trick" data-testid="trick-words">
      {trick.map(({ ownerId, card, visibility }) => {
        const name = seats.find((seat) => seat.id === ownerId)?.name ?? ownerId
        return (
          <li key={ownerId}>{`${name}: ${visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : cardName(card)}`}</li>
        )
      })}
    </ol>
  )
}
