import { useEffect, useLayoutEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import { isConnectionUp } from './connectionStatus'
import { createGameConnection, type GameSocketOptions } from './gameConnection'
import type { SocketFrame } from './socketNews'
import { createTableTalk } from './tableTalk'

export type GameSocket = ReturnType<typeof useGameSocket>

/** The page's own line to the game server; it lives exactly as long as the page. The operations never change. */
export function useGameSocket(options: GameSocketOptions = {}) {
  const [{ connection, operations }] = useState(() => {
    const connection = createGameConnection(options)
    const { send, sendInTurn, retry, checkLine, loseNetwork, findNetwork, onFrame } = connection
    /** Says on each connection that it is still the same page. */
    const page = newRequestId('page')
    const talk = createTableTalk(connection)
    const line = { send, sendInTurn, retry, checkLine, loseNetwork, findNetwork, onFrame }
    return { connection, operations: { page, ...line, ...talk } }
  })
  const state = useSyncExternalStore(connection.subscribe, connection.state)
  useEffect(() => connection.start(), [connection])
  return useMemo(
    () => ({ ...state, ...operations, isConnected: isConnectionUp(state.connection) }),
    [state, operations],
  )
}

/**
 * Reads every frame in order. The socket's "last…" fields are for showing: frames that arrive together leave only the
 * last one there.
 */
export function useSocketFrames({ onFrame }: Pick<GameSocket, 'onFrame'>, read: (frame: SocketFrame) => void): void {
  const latest = useRef(read)
  useLayoutEffect(() => {
    latest.current = read
  })
  useLayoutEffect(() => onFrame((frame) => latest.current(frame)), [onFrame])
}
