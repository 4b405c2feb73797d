import { useEffect, useRef, useState } from 'react'
import { memberId, ownerId, useWhoPlays } from '../../accounts/session/whoPlays'
import { openServerMatch, tellFinishedMatches } from '../handOff/finishedMatches'

export interface ServerMatch {
  /** The account that plays the match; null for a guest. Set even if the session is not confirmed yet. */
  readonly owner: string | null
  /** The id of the match's record on the server; null until it is known. */
  readonly matchId: string | null
  /** True while the session is not confirmed or the server has not responded. */
  readonly isPending: boolean
  /** Waits for the server and resolves to the id of the record; null if there is none. */
  readonly answer: () => Promise<string | null>
}

const NO_RECORD = Promise.resolve(null)

/** Creates the server's record of a match, once the session is confirmed. Guests have no record. */
export function useServerMatch(matchSeed: number): ServerMatch {
  const who = useWhoPlays()
  const userId = memberId(who)
  const [record, setRecord] = useState<{ userId: string; matchId: string | null } | null>(null)
  const asked = useRef<Promise<string | null> | null>(null)
  useEffect(() => {
    if (!userId || asked.current) return
    asked.current = openServerMatch(matchSeed).then((opened) => (opened.ok ? opened.value : null))
    void asked.current.then((matchId) => setRecord({ userId, matchId }))
    void tellFinishedMatches()
  }, [userId, matchSeed])
  return {
    owner: ownerId(who),
    matchId: record && record.userId === userId ? record.matchId : null,
    isPending: who.kind === 'unknown' || (userId !== null && record === null),
    answer: () => asked.current ?? NO_RECORD,
  }
}
