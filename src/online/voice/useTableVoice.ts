/*
 * Connects a room snapshot to the voice chat and shapes the result for two consumers: `panel` for
 * the talk controls and `seats` for the marks on the seats. The other human players who have not
 * left are worked out first, and both the call and the lists of connected and muted seats are
 * based on them.
 */
import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { readHostPreferences } from '../room/hostPreferences'
import type { GameSocket } from '../socket/useGameSocket'
import { useVoiceChat } from './useVoiceChat'
import { continueVoiceChoices } from './voiceChoices'

/** The voice chat of a live table, for its panel and its seats. */
export function useTableVoice(socket: GameSocket, { roomId, players, hostPlayerId }: RoomPublicSnapshot, me: SeatId) {
  const [query] = useSearchParams()
  const roomKind = query.get('mode') === 'tournament' ? 'tournament' : 'private'
  const otherSpeakers = players.filter(({ isBot, hasLeft, playerId }) => !isBot && !hasLeft && playerId !== me)
  const otherSeats = otherSpeakers.map(({ playerId }) => playerId)
  // Effects of a component run in the order of their declaration, so this one precedes those
  // inside `useVoiceChat`.
  useEffect(() => continueVoiceChoices({ roomId, players }, me), [roomId, players, me])
  const voice = useVoiceChat({ socket, roomId, roomKind, selfSeat: me, otherSeats })
  // Read once when the component mounts; a later change of the preference or of the room id has no
  // effect on it.
  const [wantsVoice] = useState(() => readHostPreferences(roomId).opensVoice)

  const { permission, peerStatus, peerMuted, setPeerMuted } = voice
  // While this is false, all three fields in `seats` are undefined, so the seats get neither marks
  // nor a mute control.
  const isOn = voice.isAllowed && !voice.isDisabledByHost
  const isHost = hostPlayerId === me
  // Only the player's own entry counts; a `previousSeat` on another player does not make this a
  // rematch.
  const isRematch = players.some(({ playerId, previousSeat }) => playerId === me && previousSeat)
  const connectedSeats = otherSeats.filter((seat) => peerStatus[seat] === 'connected')
  // If P2 and P3 are the others and P3 is muted, this is [P3]. An empty list is passed on as
  // undefined, not as an empty set.
  const mutedOtherSeats = otherSeats.filter((seat) => peerMuted[seat])
  // Calls go from browser to browser, so a disconnected player may still be in the call.
  const presentSpeakers = otherSpeakers.filter(
    ({ connected, playerId }) => connected || connectedSeats.includes(playerId),
  )
  return {
    panel: {
      voice,
      otherSeatCount: presentSpeakers.length,
      // In a rematch, voice chat continues with the same players only.
      opensAtOnce: isHost && wantsVoice && !isRematch,
      onHostDisableVoice: isHost ? () => void socket.sendVoiceDisableByHost(roomId) : undefined,
    },
    seats: {
      voiceActiveSeats: isOn ? new Set(permission === 'granted' ? [me, ...connectedSeats] : connectedSeats) : undefined,
      voiceLocallyMutedSeats: isOn && mutedOtherSeats.length > 0 ? new Set(mutedOtherSeats) : undefined,
      onToggleVoiceMute: isOn ? (seat: SeatId) => setPeerMuted(seat, !peerMuted[seat]) : undefined,
    },
  }
}

export type TableVoice = ReturnType<typeof useTableVoice>
