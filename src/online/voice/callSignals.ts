import type { RoomVoiceSignal } from '../../engine/wire/serverFrames'

export type SendSignal = (kind: RoomVoiceSignal['voiceKind'], payload: string) => boolean

/** What the two sides of a call tell each other over the game server, until they hear each other directly. */
type CallSignals = ReturnType<typeof createCallSignals>

export function createCallSignals(send: SendSignal) {
  return {
    send,
    /** What this side has said, and what the other one has. */
    said: null as { kind: 'offer' | 'answer'; sdp: string } | null,
    heard: null as string | null,
    /** The ways on which this side can be reached. */
    candidates: [] as string[],
    candidatesSent: 0,
  }
}

/** Somebody who doesn't listen yet would lose them, so they wait until the other side has spoken. */
export function sendCandidates(signals: CallSignals): void {
  const { said, heard, candidates, send } = signals
  while (
    said &&
    heard &&
    signals.candidatesSent < candidates.length &&
    send('ice', candidates[signals.candidatesSent]!)
  )
    signals.candidatesSent += 1
}

/** Sends this side's word, for the first time or once more, and then the ways to it. */
export function say(signals: CallSignals): void {
  const { said, send } = signals
  if (!said) return
  send(said.kind, said.sdp)
  signals.candidatesSent = 0
  sendCandidates(signals)
}
