import { useCallback, useEffect, useRef, useState } from 'react'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import { clubsErrorMessage } from './clubsError'
import { type Club, getMyClub, listClubs, type MyClub } from './clubsService'

type ClubList = {
  /** What was last read; null before the first answer. */
  clubs: readonly Club[] | null
  myClub: MyClub | null
  loading: boolean
}

/** The clubs that the player looks through, and the player's own. */
export function useClubList() {
  const [search, setSearch] = useState('')
  const [list, setList] = useState<ClubList>({ clubs: null, myClub: null, loading: true })
  const [listError, setListError] = useState<string | null>(null)
  const newestList = useRef(0)

  const load = useCallback(async () => {
    newestList.current += 1
    const round = newestList.current
    setListError(null)
    setList((list) => ({ ...list, loading: true }))
    try {
      const [clubs, myClub] = await Promise.all([listClubs({ search }), getMyClub()])
      if (round === newestList.current) setList({ clubs, myClub, loading: false })
    } catch (thrown) {
      if (round !== newestList.current) return
      setListError(clubsErrorMessage(thrown))
      setList((list) => ({ ...list, loading: false }))
    }
  }, [search])

  useEffect(() => {
    void load()
  }, [load])
  useAskAgain(listError !== null, load)

  return {
    search,
    ...list,
    /** Why the list is not up to date. */
    listError,
    setSearch,
    load,
    /** A club that was read by itself: its tile in the overview says the same. */
    updateClub: useCallback((club: Club) => {
      setList((list) => ({ ...list, clubs: list.clubs?.map((one) => (one.id === club.id ? club : one)) ?? null }))
    }, []),
    updateMyClub: (myClub: MyClub | null) => setList((list) => ({ ...list, myClub })),
  }
}
