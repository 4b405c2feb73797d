import type { TableSeat, TableTrickCard } from '../../engine/view/tableView'

interface TrickAnnouncerProps {
  trick: readonly TableTrickCard[]
  seats: readonly TableSeat[]
}

/** Announces each played card to screen readers. */
export function TrickAnnouncer({ trick, seats }: TrickAnnouncerProps) {
  return (
    <ol className="v-unseen" aria-live="polite" aria-label="Trick" data-testid="trick-words">
      {trick.map(({ ownerId, card, visibility }) => {
        const name = seats.find((seat) => seat.id === ownerId)?.name ?? ownerId
        const cardName = visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : `${card.rank} of ${card.suit}`
        // A single text node, because screen readers announce only the nodes that change.
        return <li key={ownerId}>{`${name}: ${cardName}`}</li>
      })}
    </ol>
  )
}
