import { isSeatId } from '../../engine/rules/seats'
import { parseRematchRoomCode, parseRematchVote } from '../../engine/wire/rematch'
import type { RoomRematch } from '../../engine/wire/roomSnapshots'
import type { RoomReaction } from '../../engine/wire/serverFrames'

export type RematchVotes = RoomRematch['votes']
export type RematchVoting = { readonly votes: RematchVotes; readonly newRoomCode: string | null }

export const INITIAL_REMATCH_VOTES: RematchVotes = { P1: 'idle', P2: 'idle', P3: 'idle', P4: 'idle' }

export const VOTE_STATUS = { yes: 'confirmed', no: 'left' } as const

/**
 * Players send their votes, and the host sends the room code of the rematch, as reactions. This function adds them to
 * the voting. Only the host's first room code counts.
 */
export function applyReaction(
  voting: RematchVoting,
  { fromPlayerId, glyph }: Pick<RoomReaction, 'fromPlayerId' | 'glyph'>,
  hostPlayerId: string | undefined,
): RematchVoting {
  if (!isSeatId(fromPlayerId)) return voting
  const vote = parseRematchVote(glyph)
  if (vote) return { ...voting, votes: { ...voting.votes, [fromPlayerId]: VOTE_STATUS[vote] } }
  const code = fromPlayerId === hostPlayerId ? parseRematchRoomCode(glyph) : null
  return code && !voting.newRoomCode ? { ...voting, newRoomCode: code } : voting
}

/** Adds the votes and the room code that the server has saved, for pages that opened late or were disconnected. */
export function mergeServerVotes(voting: RematchVoting, serverRematch: RoomRematch | undefined): RematchVoting {
  return serverRematch
    ? { votes: serverRematch.votes, newRoomCode: voting.newRoomCode ?? serverRematch.roomCode ?? null }
    : voting
}
