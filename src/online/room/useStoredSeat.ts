import { useCallback, useRef, useState } from 'react'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat, saveLastPrivateRoom } from './privateRoomSession'

/** The seat that this device has at a table, in React state and in the local storage. */
export function useStoredSeat(roomId: string) {
  const [session, setSession] = useState<StoredSeat | null>(() => readLastPrivateRoom(roomId))
  /** The current seat, for callbacks that run before the next render. */
  const latestSeat = useRef(session)
  /** The storage namespace of the player at this table. Another player may use the device by now. */
  const namespaceKey = useRef(playerKey(''))

  const isSamePlayer = useCallback(() => playerKey('') === namespaceKey.current, [])

  /** Reads the local storage first, because another page of this device may have stored a newer token. */
  const readNewestSeat = useCallback(
    (): StoredSeat | null => (isSamePlayer() && readLastPrivateRoom(roomId)) || latestSeat.current,
    [roomId, isSamePlayer],
  )

  /**
   * Stores the seat on this device. It replaces a stored seat at another table only if the player has just joined this
   * table.
   */
  const store = useCallback(
    (next: StoredSeat) => {
      const stored = readLastPrivateRoom()
      const isFree = !stored || stored.roomId === roomId || latestSeat.current === null
      if (isSamePlayer() && isFree) saveLastPrivateRoom(next)
      latestSeat.current = next
      setSession(next)
    },
    [roomId, isSamePlayer],
  )

  /**
   * Called when a guest has signed in. Stores the guest's seat under the account, because the next page reads only the
   * data of the account.
   */
  const moveToAccount = useCallback(() => {
    namespaceKey.current = playerKey('')
    if (latestSeat.current) store(latestSeat.current)
  }, [store])

  const forget = useCallback(() => {
    if (isSamePlayer() && readLastPrivateRoom(roomId)) clearLastPrivateRoom()
    latestSeat.current = null
    setSession(null)
  }, [roomId, isSamePlayer])

  return { session, readNewestSeat, store, moveToAccount, forget, isSamePlayer }
}
