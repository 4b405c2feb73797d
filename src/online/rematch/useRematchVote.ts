import { useCallback, useEffect, useRef, useState } from 'react'
import { SEATS, type SeatId } from '../../engine/rules/seats'
import { REMATCH_WINDOW_MS } from '../../engine/wire/reactions'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { RoomReply, ServerRefusal } from '../../engine/wire/serverFrames'
import { readHostWishes, saveHostWishes } from '../room/hostWishes'
import { isTableGone } from '../room/refusals'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { newTableCode } from './newTableCode'
import { INITIAL_REMATCH_VOTES, VOTE_OF, withKept, withReaction } from './rematchVoting'

const SAY_AGAIN_MS = 1500

interface RematchVoteOptions {
  socket: Pick<GameSocket, 'sendInTurn' | 'onFrame'>
  roomId: string
  localSeatId: SeatId
  isSignedIn: boolean
  /** The finished match. */
  table: RoomPublicSnapshot
}

/** The vote on playing again. Once all want to, the host's page finds a new table and tells the others its code. */
export function useRematchVote({ socket, roomId, localSeatId, isSignedIn, table }: RematchVoteOptions) {
  const { hostPlayerId, players } = table
  const [voting, setVoting] = useState(() =>
    withKept({ votes: INITIAL_REMATCH_VOTES, newRoomCode: null }, table.rematch),
  )
  /** What this page has said, so that it can say it again after a lost line. */
  const said = useRef<{ vote?: 'yes' | 'no'; code?: string }>({})
  const isCreating = useRef(false)
  /** What the requests under way have said. */
  const asked = useRef(new Map<string, string>())
  const [refusal, setRefusal] = useState<ServerRefusal | null>(null)
  const retry = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(retry.current), [])

  const say = (reactionGlyph: string) => {
    const requestId = newRequestId('reaction', 36)
    asked.current.set(requestId, reactionGlyph)
    return socket.sendInTurn({ type: 'REACTION_MESSAGE', requestId, roomId, reactionGlyph })
  }

  function hearReply({ type, requestId, reason, error }: RoomReply): void {
    const glyph = asked.current.get(requestId)
    if (!glyph) return
    asked.current.delete(requestId)
    if (type === 'OK') return
    if (reason === 'notSeated' || isTableGone({ reason })) {
      setRefusal(reason === 'notSeated' ? { reason: 'roomClosed' } : { reason, error })
      return
    }
    // Whoever has just sent many reactions has to wait a moment.
    clearTimeout(retry.current)
    retry.current = setTimeout(() => {
      const { vote, code } = said.current
      if (glyph === `RM:${vote}` || glyph === `RC:${code}`) void say(glyph)
    }, SAY_AGAIN_MS)
  }

  useSocketFrames(socket, ({ reply, reaction, publicSnapshot }) => {
    if (reply) hearReply(reply)
    const kept = publicSnapshot?.rematch
    const { vote, code } = said.current
    const isVoteUnheard = vote && kept && kept.votes[localSeatId] !== VOTE_OF[vote]
    if (isVoteUnheard) void say(`RM:${vote}`)
    if (code && kept && !kept.roomCode) void say(`RC:${code}`)
    setVoting((voting) => {
      const heard = withKept(reaction ? withReaction(voting, reaction, hostPlayerId) : voting, kept)
      return isVoteUnheard ? { ...heard, votes: { ...heard.votes, [localSeatId]: VOTE_OF[vote] } } : heard
    })
  })

  const { votes, newRoomCode } = voting
  const yesCount = SEATS.filter((seat) => votes[seat] === 'confirmed').length
  const allConfirmed = yesCount === SEATS.length
  const isDue = allConfirmed && localSeatId === hostPlayerId && !newRoomCode

  // The code comes back from the server to the host, too: then all the others have it, and everybody can go.
  const announce = useRef(async () => {})
  announce.current = async () => {
    isCreating.current = true
    const code = await newTableCode(isSignedIn)
    saveHostWishes({ ...readHostWishes(roomId), roomId: code })
    said.current.code = code
    await say(`RC:${code}`)
  }
  const goOn = useCallback(() => {
    if (!isCreating.current) void announce.current()
  }, [])
  useEffect(() => {
    if (isDue) goOn()
  }, [isDue, goOn])

  const hasBegun = players.some(
    ({ playerId, isBot, botTookOver }) => !isBot && !botTookOver && votes[playerId] !== 'idle',
  )
  return {
    votes,
    yesCount,
    allConfirmed,
    newRoomCode,
    /** The table takes no votes any more, and this is why. */
    refusal,
    msRemaining: useMsRemaining(hasBegun, table.rematch?.endsAtMs),
    /** The host opens the next table for those who are ready. Whoever says yes later follows them. */
    goOn,
    /** Settles once the vote has left the page. */
    castLocalVote(decision: 'yes' | 'no') {
      said.current.vote = decision
      setVoting((voting) => ({ ...voting, votes: { ...voting.votes, [localSeatId]: VOTE_OF[decision] } }))
      return say(`RM:${decision}`)
    },
  }
}

/**
 * What is left of the time for the vote. Its end changes nothing: late votes count. `endsAtMs` is the server's, the same
 * for all pages and for one that comes late; until it is known, the page counts from the first vote that it sees.
 */
function useMsRemaining(isRunning: boolean, endsAtMs?: number): number {
  const [msRemaining, setMsRemaining] = useState(REMATCH_WINDOW_MS)
  useEffect(() => {
    if (!isRunning) return
    const endMs = endsAtMs ?? Date.now() + REMATCH_WINDOW_MS
    let frame = requestAnimationFrame(function count() {
      const left = Math.min(REMATCH_WINDOW_MS, Math.max(0, endMs - Date.now()))
      setMsRemaining(left)
      if (left > 0) frame = requestAnimationFrame(count)
    })
    return () => cancelAnimationFrame(frame)
  }, [isRunning, endsAtMs])
  return msRemaining
}
