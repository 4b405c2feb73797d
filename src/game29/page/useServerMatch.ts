import { useEffect, useRef, useState } from 'react'
import { useAuth } from '../../accounts/session/useAuth'
import { openServerMatch } from './serverMatch'

export interface ServerMatch {
  readonly userId: string | null
  /** The record of this match on the server. */
  readonly matchId: string | null
  /** It is not known yet who plays, or the server has not answered. */
  readonly isPending: boolean
}

/** Opens the server's record of a match, once, as soon as it is known that somebody signed in plays it. */
export function useServerMatch(matchSeed: number): ServerMatch {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' && user ? user.id : null
  const [record, setRecord] = useState<{ userId: string; matchId: string | null } | null>(null)
  const isAsked = useRef(false)
  useEffect(() => {
    if (!userId || isAsked.current) return
    isAsked.current = true
    void openServerMatch(matchSeed).then((matchId) => setRecord({ userId, matchId }))
  }, [userId, matchSeed])
  return {
    userId,
    matchId: record && record.userId === userId ? record.matchId : null,
    isPending: status === 'loading' || (userId !== null && record === null),
  }
}
