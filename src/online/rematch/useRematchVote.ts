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
  /** The last snapshot of the finished match. */
  table: RoomPublicSnapshot
}

/**
 * The vote on a rematch. When everybody has agreed, the host's page gets a new room code and sends it to the others.
 */
export function useRematchVote({ socket, roomId, localSeatId, isSignedIn, table }: RematchVoteOptions) {
  const { hostPlayerId, players } = table
  const [voting, setVoting] = useState(() =>
    withKept({ votes: INITIAL_REMATCH_VOTES, newRoomCode: null }, table.rematch),
  )
  /** The vote and code that this page has sent, to send them again after a reconnect. */
  const said = useRef<{ vote?: 'yes' | 'no'; code?: string }>({})
  const isCreating = useRef(false)
  /** The reactions of the pending requests, by request id. */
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
    // The only remaining error is the rate limit for reactions, so the page tries again later.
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

  // Creates the code of the next room and sends it to all players. The host's page also waits until the server returns
  // the code, because all players have the code by then.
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
    /** The reason why the table no longer accepts votes. */
    refusal,
    msRemaining: useMsRemaining(hasBegun, table.rematch?.endsAtMs),
    /** Lets the host open the next table for the players who are ready. Players who agree later can follow. */
    goOn,
    /** Resolves once the vote has been sent. */
    castLocalVote(decision: 'yes' | 'no') {
      said.current.vote = decision
      setVoting((voting) => ({ ...voting, votes: { ...voting.votes, [localSeatId]: VOTE_OF[decision] } }))
      return say(`RM:${decision}`)
    },
  }
}

/**
 * Returns the remaining time for the vote. Late votes still count. All pages use the server's `endsAtMs`; until it is
 * known, the countdown starts with the first vote.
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
