import { useCallback, useRef, useState } from 'react'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat, saveLastPrivateRoom } from './privateRoomSession'

/** The seat that this device has at a table, in React state and in the local storage. */
export function useStoredSeat(roomId: string) {
  const [session, setSession] = useState<StoredSeat | null>(() => readLastPrivateRoom(roomId))
  /** The current value for callbacks that run before the next render. */
  const latest = useRef(session)
  /** The storage namespace of the player who opened this page. Another player may use the device by now. */
  const [namespaceKey] = useState(() => playerKey(''))

  const isSamePlayer = useCallback(() => playerKey('') === namespaceKey, [namespaceKey])

  /** Reads the local storage first, because another page of this device may have stored a newer token. */
  const readNewestSeat = useCallback(
    (): StoredSeat | null => (isSamePlayer() && readLastPrivateRoom(roomId)) || latest.current,
    [roomId, isSamePlayer],
  )

  /** Only joining a table may replace the stored seat of another table. */
  const store = useCallback(
    (next: StoredSeat) => {
      const stored = readLastPrivateRoom()
      const isFree = !stored || stored.roomId === roomId || latest.current === null
      if (isSamePlayer() && isFree) saveLastPrivateRoom(next)
      latest.current = next
      setSession(next)
    },
    [roomId, isSamePlayer],
  )

  const forget = useCallback(() => {
    if (isSamePlayer() && readLastPrivateRoom(roomId)) clearLastPrivateRoom()
    latest.current = null
    setSession(null)
  }, [roomId, isSamePlayer])

  return { session, readNewestSeat, store, forget, isSamePlayer }
}
