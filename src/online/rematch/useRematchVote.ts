import { useCallback, useEffect, useRef, useState } from 'react'
import { SEATS, type SeatId } from '../../engine/rules/seats'
import { REMATCH_WINDOW_MS } from '../../engine/wire/rematch'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { ServerError } from '../../engine/wire/serverFrames'
import { isTableGone } from '../room/errorTexts'
import { readHostPreferences, saveHostPreferences } from '../room/hostPreferences'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { newTableCode } from './newTableCode'
import { applyReaction, INITIAL_REMATCH_VOTES, mergeServerVotes, VOTE_STATUS } from './rematchVoting'

const RESEND_DELAY_MS = 1500

interface RematchVoteOptions {
  socket: Pick<GameSocket, 'request' | 'onFrame'>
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
    mergeServerVotes({ votes: INITIAL_REMATCH_VOTES, newRoomCode: null }, table.rematch),
  )
  /** The vote and the room code that this page has sent. They are sent again if they did not reach the server. */
  const sentMessages = useRef<{ vote?: 'yes' | 'no'; code?: string }>({})
  const isCreating = useRef(false)
  const [serverError, setServerError] = useState<ServerError | null>(null)
  const retryTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(retryTimer.current), [])

  /** Sends a vote or a room code, as a reaction. */
  async function sendText(reactionGlyph: string): Promise<void> {
    const requestId = newRequestId('reaction', 36)
    const outcome = await socket.request({ type: 'REACTION_MESSAGE', requestId, roomId, reactionGlyph })
    if (outcome.kind !== 'refused') return
    const { reason, error } = outcome
    if (reason === 'notSeated' || isTableGone({ reason })) {
      setServerError(reason === 'notSeated' ? { reason: 'roomClosed' } : { reason, error })
      return
    }
    // All other errors are caused by the rate limit for reactions, so the page sends the message again later.
    clearTimeout(retryTimer.current)
    retryTimer.current = setTimeout(() => {
      const { vote, code } = sentMessages.current
      if (reactionGlyph === `RM:${vote}` || reactionGlyph === `RC:${code}`) void sendText(reactionGlyph)
    }, RESEND_DELAY_MS)
  }

  useSocketFrames(socket, ({ reaction, publicSnapshot }) => {
    const serverRematch = publicSnapshot?.rematch
    const { vote, code } = sentMessages.current
    const isVoteMissing = vote && serverRematch && serverRematch.votes[localSeatId] !== VOTE_STATUS[vote]
    if (isVoteMissing) void sendText(`RM:${vote}`)
    if (code && serverRematch && !serverRematch.roomCode) void sendText(`RC:${code}`)
    setVoting((voting) => {
      const updatedVoting = mergeServerVotes(
        reaction ? applyReaction(voting, reaction, hostPlayerId) : voting,
        serverRematch,
      )
      return isVoteMissing
        ? { ...updatedVoting, votes: { ...updatedVoting.votes, [localSeatId]: VOTE_STATUS[vote] } }
        : updatedVoting
    })
  })

  const { votes, newRoomCode } = voting
  const yesCount = SEATS.filter((seat) => votes[seat] === 'confirmed').length
  const allConfirmed = yesCount === SEATS.length
  const shouldCreateNextRoom = allConfirmed && localSeatId === hostPlayerId && !newRoomCode

  // Creates the room code of the rematch and sends it to all players. The host's page opens the new table only after
  // the server has sent the code back, because the other players have received the code by then.
  const createNextRoom = useRef(async () => {})
  createNextRoom.current = async () => {
    isCreating.current = true
    const code = await newTableCode(isSignedIn)
    saveHostPreferences({ ...readHostPreferences(roomId), roomId: code })
    sentMessages.current.code = code
    void sendText(`RC:${code}`)
  }
  const startWithoutMissing = useCallback(() => {
    if (!isCreating.current) void createNextRoom.current()
  }, [])
  useEffect(() => {
    if (shouldCreateNextRoom) startWithoutMissing()
  }, [shouldCreateNextRoom, startWithoutMissing])

  const hasBegun = players.some(
    ({ playerId, isBot, botTookOver }) => !isBot && !botTookOver && votes[playerId] !== 'idle',
  )
  return {
    votes,
    yesCount,
    allConfirmed,
    newRoomCode,
    /** The reason why the table no longer accepts votes. */
    serverError,
    msRemaining: useMsRemaining(hasBegun, table.rematch?.endsAtMs),
    /** Lets the host open the next table for the players who are ready. Players who agree later can follow. */
    startWithoutMissing,
    castLocalVote(decision: 'yes' | 'no') {
      sentMessages.current.vote = decision
      setVoting((voting) => ({ ...voting, votes: { ...voting.votes, [localSeatId]: VOTE_STATUS[decision] } }))
      void sendText(`RM:${decision}`)
    },
  }
}

/**
 * Returns the time until the host may start the rematch without the players who have not voted. Until the server has
 * sent `endsAtMs`, the countdown starts with the first vote.
 */
function useMsRemaining(isRunning: boolean, endsAtMs?: number): number {
  const [msRemaining, setMsRemaining] = useState(REMATCH_WINDOW_MS)
  useEffect(() => {
    if (!isRunning) return
    const endMs = endsAtMs ?? Date.now() + REMATCH_WINDOW_MS
    let frame = requestAnimationFrame(function count() {
      const remainingMs = Math.min(REMATCH_WINDOW_MS, Math.max(0, endMs - Date.now()))
      setMsRemaining(remainingMs)
      if (remainingMs > 0) frame = requestAnimationFrame(count)
    })
    return () => cancelAnimationFrame(frame)
  }, [isRunning, endsAtMs])
  return msRemaining
}
