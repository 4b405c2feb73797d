import { useCallback, useRef, useState } from 'react'
import { playerKey } from '../../shell/storage/playerShelves'
import { clearLastPrivateRoom, type HeldSeat, readLastPrivateRoom, saveLastPrivateRoom } from './privateRoomSession'

/** The seat that this device holds at a table: as the page knows it, and as it is stored for the next page. */
export function useStoredSeat(roomId: string) {
  const [session, setSession] = useState<HeldSeat | null>(() => readLastPrivateRoom(roomId))
  /** The same at this very moment, before the page has drawn it. */
  const latest = useRef(session)
  /** Where the records lie of whoever opened this page. Somebody else may play on the device by now. */
  const [shelf] = useState(() => playerKey(''))

  /** Another page of this device may have taken the seat since, and so hold a newer token. */
  const freshest = useCallback((): HeldSeat | null => {
    const stored = playerKey('') === shelf ? readLastPrivateRoom(roomId) : null
    return stored?.playerId === latest.current?.playerId ? stored : latest.current
  }, [roomId, shelf])

  const store = useCallback(
    (next: HeldSeat) => {
      if (playerKey('') === shelf) saveLastPrivateRoom(next)
      latest.current = next
      setSession(next)
    },
    [shelf],
  )

  const forget = useCallback(() => {
    if (playerKey('') === shelf) clearLastPrivateRoom()
    latest.current = null
    setSession(null)
  }, [shelf])

  return { session, latest, freshest, store, forget }
}
