import { useCallback, useEffect, useRef, useState } from 'react'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { ClubsServiceError, clubsErrorMessage } from './clubsError'
import {
  type Club,
  type ClubMember,
  type CreateClubInput,
  createClub,
  getClub,
  getMyClub,
  joinClub,
  leaveClub,
  listClubMembers,
  listClubs,
  type MyClub,
} from './clubsService'

export type ClubsPageView = 'overview' | 'detail' | 'create'

export type ClubDetailState = {
  clubId: string
  club: Club | null
  members: readonly ClubMember[]
  loading: boolean
  error: string | null
}

/** Beside the ids of clubs, what the page can open. */
const FORM = 'create'

/** Nobody tells an open page who joins: it looks itself. */
const LOOKS_AGAIN_MS = 10_000

type ClubList = {
  /** What was last read; null before the first answer. */
  clubs: readonly Club[] | null
  myClub: MyClub | null
  loading: boolean
}

const nothingOf = (clubId: string): ClubDetailState => ({
  clubId,
  club: null,
  members: [],
  loading: false,
  error: null,
})

/** What the clubs page knows and does. */
export function useClubs() {
  const { openId, open, openInstead, close } = useOpenPart()
  const clubId = openId === FORM ? null : openId
  const [search, setSearch] = useState('')
  const [list, setList] = useState<ClubList>({ clubs: null, myClub: null, loading: true })
  const [listError, setListError] = useState<string | null>(null)
  const [actionError, setActionError] = useState<string | null>(null)
  const [lastRead, setLastRead] = useState<ClubDetailState | null>(null)
  const [isActing, setIsActing] = useState(false)
  const newestList = useRef(0)
  const newestDetail = useRef(0)

  const load = useCallback(async () => {
    newestList.current += 1
    const round = newestList.current
    setListError(null)
    setList((now) => ({ ...now, loading: true }))
    try {
      const [clubs, myClub] = await Promise.all([listClubs({ search }), getMyClub()])
      if (round === newestList.current) setList({ clubs, myClub, loading: false })
    } catch (thrown) {
      if (round !== newestList.current) return
      setListError(clubsErrorMessage(thrown))
      setList((now) => ({ ...now, loading: false }))
    }
  }, [search])

  useEffect(() => {
    void load()
  }, [load])
  useAskAgain(listError !== null, load)

  /** `isQuiet`: what is shown stays until there is news. */
  const readClub = useCallback(async (clubId: string, isQuiet = false) => {
    if (!isQuiet) newestDetail.current += 1
    const round = newestDetail.current
    const nothing = nothingOf(clubId)
    if (!isQuiet) setLastRead({ ...nothing, loading: true })
    let answer: ClubDetailState
    try {
      const [club, members] = await Promise.all([getClub(clubId), listClubMembers(clubId)])
      answer = { ...nothing, club, members, error: club ? null : 'Club not found.' }
    } catch (thrown) {
      if (isQuiet) return
      answer = { ...nothing, error: clubsErrorMessage(thrown) }
    }
    if (round !== newestDetail.current) return
    setLastRead(answer)
    // Its tile in the overview says the same.
    const { club } = answer
    if (club) setList((now) => ({ ...now, clubs: now.clubs?.map((one) => (one.id === club.id ? club : one)) ?? null }))
  }, [])

  useEffect(() => {
    setActionError(null)
    if (clubId === null) return
    void readClub(clubId)
    const timer = setInterval(() => {
      if (!document.hidden) void readClub(clubId, true)
    }, LOOKS_AGAIN_MS)
    return () => clearInterval(timer)
  }, [clubId, readClub])

  /** Whoever has gone on while an answer was on its way is not led elsewhere by it. */
  const shown = useRef<string | null>(null)
  useEffect(() => {
    shown.current = openId
    return () => {
      shown.current = null
    }
  }, [openId])

  /**
   * Takes a step. One that failed may have been taken all the same, when only its answer was lost: the player's own club
   * tells, and the page follows it.
   */
  async function take(step: () => Promise<unknown>, isTaken: (mine: MyClub | null) => boolean) {
    try {
      await step()
    } catch (thrown) {
      // Somebody without a session has no club either.
      if (thrown instanceof ClubsServiceError && thrown.code === 'unauthenticated') throw thrown
      const mine = await getMyClub().catch(() => undefined)
      if (mine !== undefined) setList((now) => ({ ...now, myClub: mine }))
      if (mine === undefined || !isTaken(mine)) throw thrown
    }
  }

  /** One step after the other; its button rests meanwhile. */
  async function act(step: () => Promise<void>, isTaken: (mine: MyClub | null) => boolean, then: () => Promise<void>) {
    setActionError(null)
    setIsActing(true)
    try {
      await take(step, isTaken)
      await then()
    } catch (thrown) {
      setActionError(clubsErrorMessage(thrown))
    }
    setIsActing(false)
  }

  let view: ClubsPageView = 'overview'
  if (openId !== null) view = clubId === null ? 'create' : 'detail'
  let detail: ClubDetailState | null = null
  if (clubId !== null) detail = lastRead?.clubId === clubId ? lastRead : { ...nothingOf(clubId), loading: true }

  return {
    view,
    search,
    ...list,
    /** Why the list is not up to date. */
    listError,
    /** Why the player is still in the club, or still not. */
    actionError,
    detail,
    isActing,
    setSearch,
    load,
    openClub: open,
    readClub,
    openOverview: close,
    openForm: () => open(FORM),
    join: (clubId: string) =>
      act(
        () => joinClub(clubId),
        (mine) => mine?.id === clubId,
        async () => {
          await load()
          if (shown.current === clubId) await readClub(clubId)
        },
      ),
    leave: () =>
      act(
        leaveClub,
        (mine) => mine === null,
        async () => {
          if (clubId !== null && shown.current === clubId) close()
          await load()
        },
      ),
    /** Fails as the service does; the form says so. */
    async found(club: CreateClubInput) {
      let id = ''
      await take(
        async () => {
          id = (await createClub(club)).id
        },
        (mine) => {
          id = mine?.name === club.name ? mine.id : ''
          return id !== ''
        },
      )
      await load()
      if (shown.current === FORM) openInstead(id)
    },
  }
}

export type Clubs = ReturnType<typeof useClubs>
