export interface RoomPlaceProps {
  roomId: string
  isSpectator: boolean
}

/** The place at a table on the game server that an address names. */
export function placeIn(query: URLSearchParams): RoomPlaceProps | null {
  const roomId = query.get('room')?.trim()
  return roomId ? { roomId, isSpectator: ['1', 'true'].includes(query.get('spectator') ?? '') } : null
}
