import type { RoomVoiceSignal } from '../../engine/wire/serverFrames'
import type { SendSignal } from './callSignals'
import { logVoice } from './voiceLog'
import { createVoicePeer, type VoicePeer } from './voicePeer'
import type { VoicePeerStatus } from './voiceRules'
import { VOICE_SEATS, type VoiceSeat } from './voiceSettings'

/** The time after which an unanswered offer is repeated. */
export const REDIAL_MS = 3000
/**
 * The minimum time between two calls that are accepted from the same seat. A faulty page could otherwise call again and
 * again, and use up all connections that a browser allows.
 */
const MIN_CALL_INTERVAL_MS = 2000

/**
 * Notifies the player who has to call that voice chat was switched on here. It has the form of an empty ICE candidate,
 * which older pages ignore.
 */
const READY_SIGNAL = '{"candidate":""}'

interface VoiceMeshOptions {
  selfSeat: VoiceSeat
  iceServers: () => readonly RTCIceServer[]
  send: (to: VoiceSeat, ...signal: Parameters<SendSignal>) => boolean
  onStatus: (seat: VoiceSeat, status: VoicePeerStatus) => void
  /** Reports whether the audio of a call passes through a TURN server, which can change during the call. */
  onRelayed: (seat: VoiceSeat, isRelayed: boolean) => void
  onVoice: (seat: VoiceSeat, stream: MediaStream) => void
  /** Called when the call with a seat has ended. Another call may follow at once. */
  onHungUp: (seat: VoiceSeat) => void
}

export type VoiceMesh = ReturnType<typeof createVoiceMesh>

/**
 * Connects this player with each of the other players. Of two players, the one with the lower seat number calls,
 * repeats the offer until the other page responds, and calls again after an error.
 */
export function createVoiceMesh({ selfSeat, iceServers, send, ...page }: VoiceMeshOptions) {
  const { onStatus, onRelayed, onVoice, onHungUp } = page
  const peers = new Map<VoiceSeat, VoicePeer>()
  let knownSeats: readonly VoiceSeat[] = []
  const answeredAtMs = new Map<VoiceSeat, number>()
  let microphone: MediaStreamTrack | null = null

  function hangUp(seat: VoiceSeat): void {
    peers.get(seat)?.close()
    if (peers.delete(seat)) onHungUp(seat)
  }

  function newPeer(seat: VoiceSeat): VoicePeer {
    hangUp(seat)
    const peer = createVoicePeer({
      seat,
      iceServers: iceServers(),
      microphone,
      send: (kind, payload) => send(seat, kind, payload),
      onStatus: (status) => onStatus(seat, status),
      onRelayed: (isRelayed) => onRelayed(seat, isRelayed),
      onVoice: (stream) => onVoice(seat, stream),
    })
    peers.set(seat, peer)
    return peer
  }

  function answerCall(seat: VoiceSeat, offer: string): void {
    const now = performance.now()
    if (now - (answeredAtMs.get(seat) ?? Number.NEGATIVE_INFINITY) < MIN_CALL_INTERVAL_MS) return
    answeredAtMs.set(seat, now)
    void newPeer(seat).answer(offer)
  }

  const isCalledFromHere = (seat: VoiceSeat) => selfSeat < seat

  const resendTimer = setInterval(() => {
    for (const [seat, peer] of [...peers]) {
      if (!peer.isLost()) peer.resendSignals()
      else if (isCalledFromHere(seat)) void newPeer(seat).call()
    }
  }, REDIAL_MS)

  return {
    /** Connects the given players and closes all other calls. Calls from anybody else are ignored. */
    connectTo(others: readonly VoiceSeat[]): void {
      for (const seat of [...peers.keys()]) {
        if (others.includes(seat)) continue
        hangUp(seat)
        onStatus(seat, 'closed')
      }
      const newSeats = others.filter((seat) => !knownSeats.includes(seat))
      knownSeats = others
      for (const seat of others) {
        if (!isCalledFromHere(seat)) {
          if (newSeats.includes(seat)) send(seat, 'ice', READY_SIGNAL)
        } else if (!peers.has(seat)) void newPeer(seat).call()
      }
    },

    handleSignal({ fromPlayerId, toPlayerId, voiceKind, voicePayload }: RoomVoiceSignal): void {
      const seat = VOICE_SEATS.find((voiceSeat) => voiceSeat === fromPlayerId)
      if (!seat || toPlayerId !== selfSeat || !knownSeats.includes(seat)) return
      logVoice('inbound', { seat, kind: voiceKind })
      const peer = peers.get(seat)
      if (voicePayload === READY_SIGNAL) peer?.resendOffer()
      else if (voiceKind === 'answer') void peer?.takeAnswer(voicePayload)
      else if (voiceKind === 'ice') void peer?.takeCandidate(voicePayload)
      else if (peer?.hasAccepted(voicePayload)) peer.resendAnswer()
      else answerCall(seat, voicePayload)
    },

    addMicrophone(track: MediaStreamTrack): void {
      microphone = track
      for (const peer of peers.values()) void peer.addMicrophone(track)
    },

    close(): void {
      clearInterval(resendTimer)
      for (const seat of [...peers.keys()]) hangUp(seat)
    },
  }
}
