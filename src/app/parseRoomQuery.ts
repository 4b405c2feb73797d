export interface OnlineGamePageProps {
  roomId: string
  isSpectator: boolean
}

/** Returns the online room that a URL names, or `null`. */
export function parseRoomQuery(query: URLSearchParams): OnlineGamePageProps | null {
  const roomId = query.get('room')?.trim()
  return roomId ? { roomId, isSpectator: ['1', 'true'].includes(query.get('spectator') ?? '') } : null
}
