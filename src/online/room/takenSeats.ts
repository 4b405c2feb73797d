import { SEATS } from '../../engine/rules/seats'
import type { RoomPlayer, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

type SeatedPlayers = Pick<RoomPublicSnapshot, 'players'>

/** Returns the players whose seats nobody else can get. The match waits for these players only. */
export const takenSeats = ({ players }: SeatedPlayers): readonly RoomPlayer[] =>
  players.filter(({ isReplaceable }) => !isReplaceable)

export const isTableFull = (table: SeatedPlayers): boolean => takenSeats(table).length === SEATS.length
