import { useEffect, useRef, useState } from 'react'
import { memberId, ownerId, useWhoPlays } from '../../accounts/session/whoPlays'
import { openServerMatch, tellFinishedMatches } from '../handOff/finishedMatches'

export interface ServerMatch {
  /** The account that plays it, also while its session is not confirmed; null for a guest. */
  readonly owner: string | null
  /** The record of this match on the server. */
  readonly matchId: string | null
  /** It is not known yet who plays, or the server has not answered. */
  readonly isPending: boolean
  /** The record's id as soon as the server has answered; null when there is none. */
  readonly answer: () => Promise<string | null>
}

const NO_RECORD = Promise.resolve(null)

/** Opens the server's record of a match, once, as soon as it is known that somebody signed in plays it. */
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
