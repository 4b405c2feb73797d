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

/** One call with one seat. It either calls or answers; for another call there is another peer. */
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
    // A page that is closed or reloaded says so here; the connection itself would notice only much later.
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
    /** Whether it is the answer to this very offer. */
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
        // Only on the offered line is this side heard as well: one of its own would need an offer of its own.
        offered.direction = 'sendrecv'
        await connection.setLocalDescription()
        await use(offered)
        signals.said = { kind: 'answer', sdp: connection.localDescription?.sdp ?? '' }
        logVoice('answer:sent', { seat, ...sizeOf(signals.said.sdp) })
        say(signals)
      }),

    takeAnswer: (answer: string) =>
      attempt('inbound:error', async () => {
        // An offer that was repeated is answered twice.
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
        // It may belong to a call that is over, or name a way that leads nowhere; others remain.
        logVoice('inbound:error', { seat, error: wordsOf(error) })
      }
    },

    /** Says again what may have been lost on its way. */
    remind(): void {
      if (signals.heard !== null) {
        sendCandidates(signals)
        return
      }
      if (!signals.said) return
      // Nobody is there; when somebody is, the connection says so.
      onStatus('closed')
      say(signals)
    },
    /** The other side says that it has heard nothing. */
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
