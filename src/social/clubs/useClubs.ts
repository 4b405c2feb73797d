import { useEffect, useRef, useState } from 'react'
import { normalizeName } from '../../engine/wire/displayName'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { ClubsServiceError, clubsErrorMessage } from './clubsError'
import { type CreateClubInput, createClub, getMyClub, joinClub, leaveClub, type MyClub } from './clubsService'
import { useClubDetail } from './useClubDetail'
import { useClubList } from './useClubList'

export type ClubsPageView = 'overview' | 'detail' | 'create'

/** Value of `openId` while the form that creates a club is open. All other values are club ids. */
const CREATE_FORM_ID = 'create'

/** State and actions of the clubs page. */
export function useClubs() {
  const { openId, open, openInstead, close } = useOpenPart()
  const clubId = openId === CREATE_FORM_ID ? null : openId
  const { updateClub, updateMyClub, ...list } = useClubList()
  const { load } = list
  const [actionError, setActionError] = useState<string | null>(null)
  const [isActing, setIsActing] = useState(false)

  /** True if the player has pressed "Join Club" on this page of a club. */
  const [hasJoined, setHasJoined] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the error belongs to the previous club
  useEffect(() => {
    setActionError(null)
    setHasJoined(false)
  }, [clubId])
  const { detail, readClub } = useClubDetail(clubId, updateClub)

  /**
   * The latest `openId`. Code that runs after a response reads it to find out whether the player has opened another
   * club.
   */
  const shownClubId = useRef<string | null>(null)
  useEffect(() => {
    shownClubId.current = openId
    return () => {
      shownClubId.current = null
    }
  }, [openId])

  /**
   * Runs a request that joins, leaves or creates a club. If the request fails, the player's current club is loaded,
   * because the change may have succeeded and only the response was lost.
   */
  async function runAndVerify(step: () => Promise<unknown>, hasChanged: (currentClub: MyClub | null) => boolean) {
    try {
      await step()
    } catch (thrown) {
      // The player's current club cannot be loaded without a session.
      if (thrown instanceof ClubsServiceError && thrown.code === 'unauthenticated') throw thrown
      const currentClub = await getMyClub().catch(() => undefined)
      if (currentClub !== undefined) updateMyClub(currentClub)
      if (currentClub === undefined || !hasChanged(currentClub)) throw thrown
    }
  }

  /** Runs an action and disables its button meanwhile. */
  async function runAction(
    step: () => Promise<void>,
    hasChanged: (currentClub: MyClub | null) => boolean,
    onSuccess: () => Promise<void>,
  ) {
    setActionError(null)
    setIsActing(true)
    try {
      await runAndVerify(step, hasChanged)
      await onSuccess()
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
    openForm: () => open(CREATE_FORM_ID),
    hasJoined,
    join(clubId: string) {
      setHasJoined(true)
      return runAction(
        () => joinClub(clubId),
        (currentClub) => currentClub?.id === clubId,
        async () => {
          await load()
          if (shownClubId.current === clubId) await readClub(clubId)
        },
      )
    },
    leave: (clubId: string) =>
      runAction(
        () => leaveClub(clubId),
        (currentClub) => currentClub?.id !== clubId,
        async () => {
          if (shownClubId.current === clubId) close()
          await load()
        },
      ),
    /** Creates a club. Throws on failure; the form shows the error. */
    async submitNewClub(club: CreateClubInput) {
      let id = ''
      await runAndVerify(
        async () => {
          id = (await createClub(club)).id
        },
        (currentClub) => {
          id = currentClub?.name === normalizeName(club.name) ? currentClub.id : ''
          return id !== ''
        },
      )
      await load()
      if (shownClubId.current === CREATE_FORM_ID) openInstead(id)
    },
  }
}

export type Clubs = ReturnType<typeof useClubs>
