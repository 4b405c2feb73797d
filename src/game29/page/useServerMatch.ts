import { useEffect, useRef, useState } from 'react'
import { ownerId, signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { openServerMatch, reportFinishedMatches } from '../handOff/finishedMatches'

export interface ServerMatch {
  /** The account that plays the match; null for a guest. Set even if the session is not confirmed yet. */
  readonly owner: string | null
  /** The id of the match's record on the server; null until it is known. */
  readonly matchId: string | null
  /** True while the session is not confirmed or the server has not responded. */
  readonly isPending: boolean
  /** Waits for the server and resolves to the id of the record; null if there is none. */
  readonly waitForRecordId: () => Promise<string | null>
}

const NO_RECORD = Promise.resolve(null)

/** Creates the server's record of a match, once the session is confirmed. Guests have no record. */
export function useServerMatch(matchSeed: number): ServerMatch {
  const identity = useIdentity()
  const userId = signedInUserId(identity)
  const [record, setRecord] = useState<{ userId: string; matchId: string | null } | null>(null)
  const matchRequest = useRef<Promise<string | null> | null>(null)
  useEffect(() => {
    if (!userId || matchRequest.current) return
    matchRequest.current = openServerMatch(matchSeed).then((opened) => (opened.ok ? opened.value : null))
    void matchRequest.current.then((matchId) => setRecord({ userId, matchId }))
    void reportFinishedMatches()
  }, [userId, matchSeed])
  return {
    owner: ownerId(identity),
    matchId: record && record.userId === userId ? record.matchId : null,
    isPending: identity.kind === 'unknown' || (userId !== null && record === null),
    waitForRecordId: () => matchRequest.current ?? NO_RECORD,
  }
}
