import { useEffect, useLayoutEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react'
import { isConnectionUp } from './connectionStatus'
import { createGameConnection, type GameSocketOptions, takeConnection } from './gameConnection'
import type { SocketFrame } from './latestFrames'
import { createTableTalk } from './tableTalk'

export type GameSocket = ReturnType<typeof useGameSocket>

/**
 * Opens the page's own connection to the game server, which is closed when the page unmounts. The functions in the
 * result are stable. With `roomId`, the page continues to use the connection with which the player has just joined this
 * room.
 */
export function useGameSocket({ roomId, ...options }: GameSocketOptions & { roomId?: string } = {}) {
  const [gameConnection] = useState(() => (roomId && takeConnection(roomId)) || createGameConnection(options))
  const operations = useMemo(() => {
    const { state: _, subscribe: __, start: ___, ...functions } = gameConnection
    return { gameConnection, ...functions, ...createTableTalk(gameConnection) }
  }, [gameConnection])
  const state = useSyncExternalStore(gameConnection.subscribe, gameConnection.state)
  useEffect(() => gameConnection.start(), [gameConnection])
  return useMemo(
    () => ({ ...state, ...operations, isConnected: isConnectionUp(state.connection) }),
    [state, operations],
  )
}

/**
 * Calls `read` for every frame, in order. The `last…` fields of the socket are for rendering only: they skip frames
 * that are received between two renders.
 */
export function useSocketFrames({ onFrame }: Pick<GameSocket, 'onFrame'>, read: (frame: SocketFrame) => void): void {
  const latest = useRef(read)
  useLayoutEffect(() => {
    latest.current = read
  })
  useLayoutEffect(() => onFrame((frame) => latest.current(frame)), [onFrame])
}
