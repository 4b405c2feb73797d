/**
 * Builds URL paths for a room, escaping the ID so that characters such as "/" or "&" cannot alter
 * them.
 */
export const waitingRoomPath = (roomId: string) => `/private-room/${encodeURIComponent(roomId)}`

export const liveTablePath = (roomId: string) => `/game?room=${encodeURIComponent(roomId)}`
