import { createCallSignals, type SendSignal, say, sendCandidates } from './callSignals'
import { logVoice, sizeOf, wordsOf } from './voiceLog'
import type { VoicePeerStatus } from './voiceRules'
import type { VoiceSeat } from './voiceSettings'

interface VoicePeerOptions {
  seat: VoiceSeat
  iceServers: readonly RTCIceServer[]
  microphone: MediaStreamTrack | null
  send: SendSignal
  onStatus: (status: VoicePeerStatus) => void
  onVoice: (stream: MediaStream) => void
}

export type VoicePeer = ReturnType<typeof createVoicePeer>

const STATUS_OF: Record<RTCPeerConnectionState, VoicePeerStatus> = {
  new: 'connecting',
  connecting: 'connecting',
  connected: 'connected',
  failed: 'failed',
  disconnected: 'closed',
  closed: 'closed',
}

/** A single call with another seat, as the caller or the callee. Every new call needs a new peer. */
export function createVoicePeer({ seat, iceServers, microphone, send, onStatus, onVoice }: VoicePeerOptions) {
  const connection = new RTCPeerConnection({ iceServers: [...iceServers] })
  let line: RTCRtpTransceiver | undefined
  let isLost = false
  let isOver = false
  const signals = createCallSignals(send)

  connection.onicecandidate = ({ candidate }) => {
    if (!candidate) return
    signals.candidates.push(JSON.stringify(candidate))
    sendCandidates(signals)
  }
  connection.ontrack = ({ streams, track }) => {
    logVoice('ontrack', { seat })
    onVoice(streams[0] ?? new MediaStream([track]))
  }
  connection.oniceconnectionstatechange = () =>
    logVoice('pc.iceConnectionState', { seat, state: connection.iceConnectionState })
  connection.onconnectionstatechange = () => {
    const { connectionState } = connection
    logVoice('pc.connectionState', { seat, state: connectionState })
    isLost = ['failed', 'disconnected', 'closed'].includes(connectionState)
    onStatus(STATUS_OF[connectionState])
  }

  function use(transceiver: RTCRtpTransceiver): Promise<void> {
    line = transceiver
    const { transport } = line.sender
    // The transport closes as soon as the other page is closed or reloaded; the state of the connection changes much
    // later.
    transport?.addEventListener('statechange', () => {
      if (isOver || transport.state !== 'closed') return
      isLost = true
      onStatus('closed')
    })
    return line.sender.replaceTrack(microphone)
  }

  async function attempt(failure: string, work: () => Promise<void>): Promise<void> {
    try {
      await work()
    } catch (error) {
      if (isOver) return
      logVoice(failure, { seat, error: wordsOf(error) })
      isLost = true
      onStatus('failed')
    }
  }

  return {
    isLost: () => isLost,
    /** True if this peer has accepted exactly this offer. */
    answers: (offer: string) => signals.said?.kind !== 'offer' && signals.heard === offer,

    call: () =>
      attempt('maybeInitiateOffer:error', async () => {
        onStatus('connecting')
        logVoice('maybeInitiateOffer:createOffer', { seat })
        const transceiver = connection.addTransceiver('audio', { direction: 'sendrecv' })
        await connection.setLocalDescription()
        await use(transceiver)
        signals.said = { kind: 'offer', sdp: connection.localDescription?.sdp ?? '' }
        logVoice('maybeInitiateOffer:sent', { seat, ...sizeOf(signals.said.sdp) })
        say(signals)
      }),

    answer: (offer: string) =>
      attempt('inbound:error', async () => {
        signals.heard = offer
        await connection.setRemoteDescription({ type: 'offer', sdp: offer })
        const offered = connection.getTransceivers()[0]
        if (!offered) throw new Error('No line was offered')
        // Reuses the offered transceiver to send audio back. Another one would require an offer of its own.
        offered.direction = 'sendrecv'
        await connection.setLocalDescription()
        await use(offered)
        signals.said = { kind: 'answer', sdp: connection.localDescription?.sdp ?? '' }
        logVoice('answer:sent', { seat, ...sizeOf(signals.said.sdp) })
        say(signals)
      }),

    takeAnswer: (answer: string) =>
      attempt('inbound:error', async () => {
        // The answer to a repeated offer is received twice.
        if (signals.heard !== null || signals.said?.kind !== 'offer') return
        signals.heard = answer
        await connection.setRemoteDescription({ type: 'answer', sdp: answer })
        logVoice('answer:applied', { seat })
        sendCandidates(signals)
      }),

    async takeCandidate(payload: string): Promise<void> {
      try {
        await connection.addIceCandidate(JSON.parse(payload))
      } catch (error) {
        // The candidate may belong to an old call or be unreachable. Other candidates can still work.
        logVoice('inbound:error', { seat, error: wordsOf(error) })
      }
    },

    /** Repeats signals that may have been lost. */
    remind(): void {
      if (signals.heard !== null) {
        sendCandidates(signals)
        return
      }
      if (!signals.said) return
      // Without an answer, the other player is absent. The status changes as soon as the call is accepted.
      onStatus('closed')
      say(signals)
    },
    /** Repeats the answer, because the other side has sent its offer again. */
    repeat: () => say(signals),

    async speakInto(track: MediaStreamTrack): Promise<void> {
      microphone = track
      try {
        await line?.sender.replaceTrack(track)
        if (line) logVoice('requestMicPermission:replaceTrack', { seat })
      } catch (error) {
        logVoice('requestMicPermission:wire_failed', { seat, error: wordsOf(error) })
      }
    },

    close(): void {
      isOver = true
      connection.onconnectionstatechange = null
      connection.ontrack = null
      connection.close()
    },
  }
}
