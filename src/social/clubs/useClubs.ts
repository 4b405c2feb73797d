import { useEffect, useRef, useState } from 'react'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { ClubsServiceError, clubsErrorMessage } from './clubsError'
import { type CreateClubInput, createClub, getMyClub, joinClub, leaveClub, type MyClub } from './clubsService'
import { useClubDetail } from './useClubDetail'
import { useClubList } from './useClubList'

export type ClubsPageView = 'overview' | 'detail' | 'create'

/** URL value for the form that creates a club. All other values are club ids. */
const FORM = 'create'

/** State and actions of the clubs page. */
export function useClubs() {
  const { openId, open, openInstead, close } = useOpenPart()
  const clubId = openId === FORM ? null : openId
  const { updateClub, updateMyClub, ...list } = useClubList()
  const { load } = list
  const [actionError, setActionError] = useState<string | null>(null)
  const [isActing, setIsActing] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the error belongs to the previous club
  useEffect(() => setActionError(null), [clubId])
  const { detail, readClub } = useClubDetail(clubId, updateClub)

  /**
   * The part of the page that is open now. A response that arrives after the player has opened another part must not
   * navigate.
   */
  const shown = useRef<string | null>(null)
  useEffect(() => {
    shown.current = openId
    return () => {
      shown.current = null
    }
  }, [openId])

  /**
   * Runs a request that joins, leaves or creates a club. After an error, the request may still have succeeded with only
   * the response lost, so the player's current club is loaded to find out.
   */
  async function take(step: () => Promise<unknown>, isTaken: (mine: MyClub | null) => boolean) {
    try {
      await step()
    } catch (thrown) {
      // The player's current club cannot be loaded without a session.
      if (thrown instanceof ClubsServiceError && thrown.code === 'unauthenticated') throw thrown
      const mine = await getMyClub().catch(() => undefined)
      if (mine !== undefined) updateMyClub(mine)
      if (mine === undefined || !isTaken(mine)) throw thrown
    }
  }

  /** Runs an action and disables its button meanwhile. */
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
    /** Error text of the last attempt to join or leave a club. */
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
    /** Creates a club. Throws on failure; the form shows the error. */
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
