import type { TableView } from '../../engine/view/tableView'
import { cardName } from '../hand/cardNames'
import { playerName } from './playerName'

/** The cards of the current trick, and who plays next, for players who read the table with a screen reader. */
export function TrickList({ phase, trick, seats }: Pick<TableView, 'phase' | 'trick' | 'seats'>) {
  const next = phase === 'PLAYING' ? seats.find((seat) => seat.isActive) : undefined
  return (
    <ol className="v-unseen" aria-label="Trick" data-testid="trick-words">
      {trick.map(({ ownerId, card, visibility }) => (
        <li key={ownerId}>
          {`${playerName(seats, ownerId)}: ${visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : cardName(card)}`}
        </li>
      ))}
      {next && <li>{next.isLocalPlayer ? 'It is your turn' : `${next.name || next.id} plays next`}</li>}
    </ol>
  )
}
