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

  const isSamePlayer = useCallback(() => playerKey('') === shelf, [shelf])

  /** Another page of this device may have taken the seat since, and so know where it is and hold a newer token. */
  const freshest = useCallback(
    (): HeldSeat | null => (isSamePlayer() && readLastPrivateRoom(roomId)) || latest.current,
    [roomId, isSamePlayer],
  )

  /** Only who sits down here takes the place of a record that another page has stored for another table. */
  const store = useCallback(
    (next: HeldSeat) => {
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

  return { session, freshest, store, forget, isSamePlayer }
}
