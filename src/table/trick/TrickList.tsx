import type { TableView } from '../../engine/view/tableView'
import { playedCardText } from './playedCardText'

/** The cards of the current trick, and who plays next, for players who read the table with a screen reader. */
export function TrickList({ phase, trick, seats }: Pick<TableView, 'phase' | 'trick' | 'seats'>) {
  const next = phase === 'PLAYING' ? seats.find((seat) => seat.isActive) : undefined
  return (
    <ol className="v-unseen" aria-label="Trick" data-testid="trick-words">
      {trick.map((played) => (
        <li key={played.ownerId}>{playedCardText(seats, played)}</li>
      ))}
      {next && <li>{next.isLocalPlayer ? 'It is your turn' : `${next.name || next.id} plays next`}</li>}
    </ol>
  )
}
