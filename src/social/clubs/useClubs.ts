import { useEffect, useRef, useState } from 'react'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { ClubsServiceError, clubsErrorMessage } from './clubsError'
import { type CreateClubInput, createClub, getMyClub, joinClub, leaveClub, type MyClub } from './clubsService'
import { useClubDetail } from './useClubDetail'
import { useClubList } from './useClubList'

export type ClubsPageView = 'overview' | 'detail' | 'create'

/** The page opens clubs by their ids, and the form by this. */
const FORM = 'create'

/** What the clubs page knows and does. */
export function useClubs() {
  const { openId, open, openInstead, close } = useOpenPart()
  const clubId = openId === FORM ? null : openId
  const { updateClub, updateMyClub, ...list } = useClubList()
  const { load } = list
  const [actionError, setActionError] = useState<string | null>(null)
  const [isActing, setIsActing] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the refusal of one club says nothing of the next
  useEffect(() => setActionError(null), [clubId])
  const { detail, readClub } = useClubDetail(clubId, updateClub)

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
      if (mine !== undefined) updateMyClub(mine)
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

  return {
    view,
    ...list,
    /** Why the player is still in the club, or still not. */
    actionError,
    detail,
    isActing,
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
