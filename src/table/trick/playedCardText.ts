import type { TableSeat, TableTrickCard } from '../../engine/view/tableView'
import { cardName } from '../hand/cardNames'
import { playerName } from './playerName'

/** Returns a played card and its player for screen readers. */
export const playedCardText = (seats: readonly TableSeat[], { ownerId, card, visibility }: TableTrickCard): string =>
  `${playerName(seats, ownerId)}: ${visibility === 'CLOSED_UNREVEALED' ? 'a closed card' : cardName(card)}`
