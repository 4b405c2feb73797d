export interface RoomPlaceProps {
  roomId: string
  isSpectator: boolean
}

/** Returns the online room that a URL names, or `null`. */
export function placeIn(query: URLSearchParams): RoomPlaceProps | null {
  const roomId = query.get('room')?.trim()
  return roomId ? { roomId, isSpectator: ['1', 'true'].includes(query.get('spectator') ?? '') } : null
}
