import type { RoomVoiceSignal } from '../../engine/wire/serverFrames'

export type SendSignal = (kind: RoomVoiceSignal['voiceKind'], payload: string) => boolean

/** The WebRTC signalling messages of one call, which are exchanged through the game server. */
type CallSignals = ReturnType<typeof createCallSignals>

export function createCallSignals(send: SendSignal) {
  return {
    send,
    /** The session description that this page has sent to the other player. */
    sentDescription: null as { kind: 'offer' | 'answer'; sdp: string } | null,
    receivedDescription: null as string | null,
    /** The ICE candidates of this page, which are sent to the other player. */
    candidates: [] as string[],
    candidatesSent: 0,
  }
}

/**
 * Sends the ICE candidates that have not been sent yet. Waits until both session descriptions have been exchanged,
 * because the other player's page loses candidates that it receives earlier.
 */
export function sendCandidates(signals: CallSignals): void {
  const { sentDescription, receivedDescription, candidates, send } = signals
  while (
    sentDescription &&
    receivedDescription &&
    signals.candidatesSent < candidates.length &&
    send('ice', candidates[signals.candidatesSent]!)
  )
    signals.candidatesSent += 1
}

/** Sends this page's session description and ICE candidates. Can be called again if they may have been lost. */
export function sendDescription(signals: CallSignals): void {
  const { sentDescription, send } = signals
  if (!sentDescription) return
  send(sentDescription.kind, sentDescription.sdp)
  signals.candidatesSent = 0
  sendCandidates(signals)
}
