import type { TableSeat, TableTrickCard } from '../../engine/view/tableView'

interface TrickWordsProps {
  trick: readonly TableTrickCard[]
  seats: readonly TableSeat[]
}

/** The trick for players who hear the table: each card is read out as it is played. */
export function TrickWords({ trick, seats }: TrickWordsProps) {
  return (
    <ol className="v-unseen" aria-live="polite" aria-label="Trick" data-testid="trick-words">
      {trick.map(({ ownerId, card, visibility }) => {
        const name = seats.find((seat) => seat.id === ownerId)?.name ?? ownerId
        const words = visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : `${card.rank} of ${card.suit}`
        // In one piece: of a card that turns up only what has changed is read out.
        return <li key={ownerId}>{`${name}: ${words}`}</li>
      })}
    </ol>
  )
}
