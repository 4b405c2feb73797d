import { createCallSignals, type SendSignal, sendCandidates, sendDescription } from './callSignals'
import { isCallRelayed } from './isCallRelayed'
import { describeSdp, errorText, logVoice } from './voiceLog'
import type { VoicePeerStatus } from './voiceRules'
import type { VoiceSeat } from './voiceSettings'

interface VoicePeerOptions {
  seat: VoiceSeat
  iceServers: readonly RTCIceServer[]
  microphone: MediaStreamTrack | null
  send: SendSignal
  onStatus: (status: VoicePeerStatus) => void
  onRelayed: (isRelayed: boolean) => void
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

/**
 * The time after which a call counts as failed if the devices do not find a way to each other. The browser does not
 * always report this: behind a strict network, the state of the connection can stay `new`.
 */
const CONNECT_TIMEOUT_MS = 20_000
/** After this number of repetitions, an unanswered offer is sent ten times less often. */
const FREQUENT_REPETITIONS = 10

/**
 * Asks this page's browser to send almost nothing while the player is silent: a microphone that is switched off would
 * otherwise use as much data as a voice. Browsers read this option from the other page's description.
 */
const withoutSilence = (sdp: string) => sdp.replace('useinbandfec=1', 'useinbandfec=1;usedtx=1')

/** A call with the player on another seat. Every new call needs a new object. */
export function createVoicePeer({ seat, iceServers, microphone, send, ...page }: VoicePeerOptions) {
  const { onStatus, onRelayed, onVoice } = page
  const connection = new RTCPeerConnection({ iceServers: [...iceServers] })
  let audioTransceiver: RTCRtpTransceiver | undefined
  let isLost = false
  let isOver = false
  /** The time at which both session descriptions had been exchanged. */
  let agreedAtMs: number | null = null
  let repetitions = 0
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
    if (connectionState === 'connected') void checkRelay()
  }

  async function checkRelay(): Promise<void> {
    try {
      const isRelayed = await isCallRelayed(connection)
      if (!isOver) onRelayed(isRelayed)
    } catch (error) {
      logVoice('pc.getStats', { seat, error: errorText(error) })
    }
  }

  function attachMicrophone(transceiver: RTCRtpTransceiver): Promise<void> {
    audioTransceiver = transceiver
    const { transport } = audioTransceiver.sender
    // If the other page is closed or reloaded, the transport closes at once. The state of the connection changes much
    // later.
    transport?.addEventListener('statechange', () => {
      if (isOver || transport.state !== 'closed') return
      isLost = true
      onStatus('closed')
    })
    // The browser can find a better path during the call.
    transport?.iceTransport?.addEventListener('selectedcandidatepairchange', checkRelay)
    return audioTransceiver.sender.replaceTrack(microphone)
  }

  async function attempt(failure: string, work: () => Promise<void>): Promise<void> {
    try {
      await work()
    } catch (error) {
      if (isOver) return
      logVoice(failure, { seat, error: errorText(error) })
      isLost = true
      onStatus('failed')
    }
  }

  return {
    isLost: () => isLost,
    /** True if this call was started by exactly this offer from the other page. */
    hasAccepted: (offer: string) => signals.sentDescription?.kind !== 'offer' && signals.receivedDescription === offer,

    call: () =>
      attempt('maybeInitiateOffer:error', async () => {
        onStatus('connecting')
        logVoice('maybeInitiateOffer:createOffer', { seat })
        const transceiver = connection.addTransceiver('audio', { direction: 'sendrecv' })
        await connection.setLocalDescription()
        await attachMicrophone(transceiver)
        signals.sentDescription = { kind: 'offer', sdp: connection.localDescription?.sdp ?? '' }
        logVoice('maybeInitiateOffer:sent', { seat, ...describeSdp(signals.sentDescription.sdp) })
        sendDescription(signals)
      }),

    answer: (offer: string) =>
      attempt('inbound:error', async () => {
        signals.receivedDescription = offer
        await connection.setRemoteDescription({ type: 'offer', sdp: withoutSilence(offer) })
        const offeredTransceiver = connection.getTransceivers()[0]
        if (!offeredTransceiver) throw new Error('No line was offered')
        // Sends audio back through the offered transceiver. A new transceiver would need another offer.
        offeredTransceiver.direction = 'sendrecv'
        await connection.setLocalDescription()
        await attachMicrophone(offeredTransceiver)
        signals.sentDescription = { kind: 'answer', sdp: connection.localDescription?.sdp ?? '' }
        agreedAtMs = performance.now()
        logVoice('answer:sent', { seat, ...describeSdp(signals.sentDescription.sdp) })
        sendDescription(signals)
      }),

    takeAnswer: (answer: string) =>
      attempt('inbound:error', async () => {
        // Ignores the second answer, which is received if the offer was repeated.
        if (signals.receivedDescription !== null || signals.sentDescription?.kind !== 'offer') return
        signals.receivedDescription = answer
        agreedAtMs = performance.now()
        await connection.setRemoteDescription({ type: 'answer', sdp: withoutSilence(answer) })
        logVoice('answer:applied', { seat })
        sendCandidates(signals)
      }),

    async takeCandidate(payload: string): Promise<void> {
      try {
        await connection.addIceCandidate(JSON.parse(payload))
      } catch (error) {
        // The ICE candidate may belong to an old call or be unreachable. Other candidates can still work.
        logVoice('inbound:error', { seat, error: errorText(error) })
      }
    },

    /** Repeats signalling messages that may have been lost. */
    resendSignals(): void {
      if (signals.receivedDescription !== null) {
        sendCandidates(signals)
        const isWaiting = ['new', 'connecting'].includes(connection.connectionState)
        if (!isWaiting || agreedAtMs === null || performance.now() - agreedAtMs < CONNECT_TIMEOUT_MS) return
        isLost = true
        onStatus('failed')
        return
      }
      if (!signals.sentDescription) return
      // Until the other player accepts the call, the status is "closed", because the player may be absent.
      onStatus('closed')
      repetitions += 1
      if (repetitions <= FREQUENT_REPETITIONS || repetitions % 10 === 0) sendDescription(signals)
    },
    /** Sends the answer again, because the other page has repeated its offer. */
    resendAnswer: () => sendDescription(signals),
    /** Sends the offer again, because the other player has just switched on voice chat. */
    resendOffer(): void {
      if (signals.receivedDescription === null) sendDescription(signals)
    },

    async addMicrophone(track: MediaStreamTrack): Promise<void> {
      microphone = track
      try {
        await audioTransceiver?.sender.replaceTrack(track)
        if (audioTransceiver) logVoice('requestMicPermission:replaceTrack', { seat })
      } catch (error) {
        logVoice('requestMicPermission:wire_failed', { seat, error: errorText(error) })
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
