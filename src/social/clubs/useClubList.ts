import { useCallback, useEffect, useRef, useState } from 'react'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { clubsErrorMessage } from './clubsError'
import { type Club, getMyClub, listClubs, type MyClub } from './clubsService'

type ClubList = {
  /** The last loaded list; `null` until the first response. */
  clubs: readonly Club[] | null
  myClub: MyClub | null
  loading: boolean
}

/** Loads the searchable list of clubs and the player's own club. */
export function useClubList() {
  const [search, setSearch] = useState('')
  const [list, setList] = useState<ClubList>({ clubs: null, myClub: null, loading: true })
  const [listError, setListError] = useState<string | null>(null)
  const latestRequest = useRef(0)

  const load = useCallback(async () => {
    latestRequest.current += 1
    const round = latestRequest.current
    setListError(null)
    setList((list) => ({ ...list, loading: true }))
    try {
      const [clubs, myClub] = await Promise.all([listClubs({ search }), getMyClub()])
      if (round === latestRequest.current) setList({ clubs, myClub, loading: false })
    } catch (thrown) {
      if (round !== latestRequest.current) return
      setListError(clubsErrorMessage(thrown))
      setList((list) => ({ ...list, loading: false }))
    }
  }, [search])

  useEffect(() => {
    void load()
  }, [load])
  useRetryOnReconnect(listError !== null, load)

  return {
    search,
    ...list,
    /** Error text if the list could not be loaded. */
    listError,
    setSearch,
    load,
    /** Updates a club in the overview after its details were loaded separately. */
    updateClub: useCallback((club: Club) => {
      setList((list) => ({
        ...list,
        clubs: list.clubs?.map((listedClub) => (listedClub.id === club.id ? club : listedClub)) ?? null,
      }))
    }, []),
    updateMyClub: (myClub: MyClub | null) => setList((list) => ({ ...list, myClub })),
  }
}
