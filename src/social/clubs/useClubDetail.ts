import { useCallback, useEffect, useRef, useState } from 'react'
import { clubsErrorMessage } from './clubsError'
import { type Club, type ClubMember, getClub, listClubMembers } from './clubsService'

export type ClubDetailState = {
  clubId: string
  club: Club | null
  members: readonly ClubMember[]
  loading: boolean
  error: string | null
}

/** Polling interval of an open club page, because no live channel reports changes of the members. */
const POLL_INTERVAL_MS = 10_000

const emptyDetail = (clubId: string): ClubDetailState => ({
  clubId,
  club: null,
  members: [],
  loading: false,
  error: null,
})

/**
 * Loads the club that is open on the page, and reloads it regularly. `onRead` is called with each loaded club, and must
 * be a stable function.
 */
export function useClubDetail(clubId: string | null, onRead: (club: Club) => void) {
  const [lastRead, setLastRead] = useState<ClubDetailState | null>(null)
  const latestRequest = useRef(0)

  /** Loads a club. With `keepsData`, the displayed data stays visible until the new data is loaded. */
  const readClub = useCallback(
    async (clubId: string, keepsData = false) => {
      if (!keepsData) latestRequest.current += 1
      const requestNumber = latestRequest.current
      const emptyState = emptyDetail(clubId)
      if (!keepsData) setLastRead({ ...emptyState, loading: true })
      let result: ClubDetailState
      try {
        const [club, members] = await Promise.all([getClub(clubId), listClubMembers(clubId)])
        result = { ...emptyState, club, members, error: club ? null : 'Club not found.' }
      } catch (thrown) {
        if (keepsData) return
        result = { ...emptyState, error: clubsErrorMessage(thrown) }
      }
      if (requestNumber !== latestRequest.current) return
      setLastRead(result)
      if (result.club) onRead(result.club)
    },
    [onRead],
  )

  useEffect(() => {
    if (clubId === null) return
    void readClub(clubId)
    const timer = setInterval(() => {
      if (!document.hidden) void readClub(clubId, true)
    }, POLL_INTERVAL_MS)
    return () => clearInterval(timer)
  }, [clubId, readClub])

  let detail: ClubDetailState | null = null
  if (clubId !== null) detail = lastRead?.clubId === clubId ? lastRead : { ...emptyDetail(clubId), loading: true }
  return { detail, readClub }
}
