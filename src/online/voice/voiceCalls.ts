import type { VoiceMesh } from './voiceMesh'
import type { VoiceCallState } from './voiceRecord'
import { DEFAULT_ICE_SERVERS } from './voiceSettings'

const RETRY_MS = 3000
/** The passwords of TURN servers expire after some hours, so new calls need new ones. */
const ICE_SERVERS_RENEWAL_MS = 30 * 60_000

/**
 * Loads the code for voice calls after the table has loaded. Retries until it succeeds, because the player could not
 * talk without the code.
 */
async function loadCalls(): Promise<typeof import('./voiceMesh')> {
  try {
    return await import('./voiceMesh')
  } catch {
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS))
    return loadCalls()
  }
}

async function findIceServers(voice: VoiceCallState): Promise<readonly RTCIceServer[] | null> {
  const result = await voice.socket.requestIceServers()
  if (!result?.iceServers.length) return null
  voice.store.patch({ turnEnabled: result.turnEnabled })
  return result.iceServers
}

/** Opens the calls between this player and all other humans at the table. */
export async function openCalls(voice: VoiceCallState): Promise<VoiceMesh> {
  const { roomId, selfSeat, socket, voices, meters } = voice
  const [{ createVoiceMesh }, foundServers] = await Promise.all([loadCalls(), findIceServers(voice)])
  let iceServers = foundServers ?? DEFAULT_ICE_SERVERS
  const renewal = setInterval(async () => {
    iceServers = (await findIceServers(voice)) ?? iceServers
  }, ICE_SERVERS_RENEWAL_MS)
  const mesh = createVoiceMesh({
    selfSeat,
    iceServers: () => iceServers,
    send: (to, kind, payload) => socket.sendVoiceSignal(roomId, to, kind, payload),
    onStatus: (seat, status) => voice.store.patch({ peerStatus: { ...voice.state.peerStatus, [seat]: status } }),
    onRelayed: (seat, isRelayed) => voice.store.patch({ relayed: { ...voice.state.relayed, [seat]: isRelayed } }),
    onVoice(seat, stream) {
      voices.playFor(seat, stream)
      meters.watch(seat, stream)
    },
    onHungUp(seat) {
      voices.forget(seat)
      meters.forget(seat)
    },
  })
  return {
    ...mesh,
    close() {
      clearInterval(renewal)
      mesh.close()
    },
  }
}
