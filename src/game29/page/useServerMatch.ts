import { useEffect, useRef, useState } from 'react'
import { useAuth } from '../../accounts/session/useAuth'
import { openServerMatch, tellFinishedMatches } from '../handOff/finishedMatches'

export interface ServerMatch {
  readonly userId: string | null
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
  const { status, user } = useAuth()
  const userId = status === 'authenticated' && user ? user.id : null
  const [record, setRecord] = useState<{ userId: string; matchId: string | null } | null>(null)
  const asked = useRef<Promise<string | null> | null>(null)
  useEffect(() => {
    if (!userId || asked.current) return
    asked.current = openServerMatch(matchSeed).then((opened) => (opened.ok ? opened.value : null))
    void asked.current.then((matchId) => setRecord({ userId, matchId }))
    void tellFinishedMatches()
  }, [userId, matchSeed])
  return {
    userId,
    matchId: record && record.userId === userId ? record.matchId : null,
    isPending: status === 'loading' || (userId !== null && record === null),
    answer: () => asked.current ?? NO_RECORD,
  }
}
