import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { voicePrefs } from '../../shell/audio/voicePrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { createVoiceChat } from './voiceChat'
import { saveVoiceOff, usePeerMuted } from './voiceChoices'
import { isVoiceAllowed } from './voiceRules'
import type { MutedSeats, VoiceSeat } from './voiceSettings'

const ALL_MUTED: MutedSeats = { P1: true, P2: true, P3: true, P4: true }

interface VoiceChatOptions {
  socket: GameSocket
  roomId: string
  roomKind: 'private' | 'tournament'
  selfSeat: VoiceSeat
  /** The seats of the other humans. */
  otherSeats: readonly VoiceSeat[]
}

export type VoiceChat = ReturnType<typeof useVoiceChat>

/**
 * Voice chat between the humans at a table. Players hold a button to talk. Use the room as the `key` of the component.
 */
export function useVoiceChat({ socket, roomId, roomKind, selfSeat, otherSeats }: VoiceChatOptions) {
  /** The element that shows the volume of the player's own voice. */
  const levelTargetRef = useRef<HTMLDivElement>(null)
  const [chat] = useState(() =>
    createVoiceChat({
      roomId,
      selfSeat,
      socket,
      onLevel(seat, level) {
        const rings = document.querySelectorAll<HTMLElement>(`[data-voice-seat="${seat}"]`)
        for (const { style } of [document.documentElement, ...rings]) style.setProperty(`--voice-level-${seat}`, level)
        if (seat === selfSeat) levelTargetRef.current?.style.setProperty('--voice-self-level', level)
      },
    }),
  )
  const state = useSyncExternalStore(chat.subscribe, chat.state)
  const isAllowed = isVoiceAllowed({ isSeated: true, roomKind })
  const isDisabledByHost = socket.voiceDisabledByHost !== null
  const isOpen = isAllowed && !isDisabledByHost

  useEffect(() => (isOpen ? chat.open() : undefined), [chat, isOpen])
  useEffect(() => {
    if (isDisabledByHost) saveVoiceOff(roomId)
  }, [isDisabledByHost, roomId])
  const otherSeatsKey = otherSeats.join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each snapshot brings a new list of the same seats
  useEffect(() => {
    if (isOpen) chat.updateOtherSeats(otherSeats)
  }, [chat, isOpen, otherSeatsKey])
  useSocketFrames(socket, ({ voiceSignal }) => voiceSignal && chat.receiveSignal(voiceSignal))

  const { peerMuted, setPeerMuted } = usePeerMuted(roomId)
  const { voicesOn } = useLocalRecord(voicePrefs)
  useEffect(() => chat.mute(voicesOn ? peerMuted : ALL_MUTED), [chat, peerMuted, voicesOn])

  const { requestMicPermission, setPushToTalkActive } = chat
  return {
    ...state,
    isAllowed,
    isDisabledByHost,
    levelTargetRef,
    requestMicPermission,
    setPushToTalkActive,
    /** The seats that the player has muted on this device. */
    peerMuted,
    setPeerMuted,
    /** True if the player has switched off all voices in the settings. */
    areVoicesOff: !voicesOn,
  }
}
