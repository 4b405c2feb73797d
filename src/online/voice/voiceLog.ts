type VoiceEntry = { t: string; ev: string; d?: object }

declare global {
  interface Window {
    /**
     * The latest events of the voice chat, for diagnosing a table without sound. Session descriptions are not logged.
     */
    __voice_debug?: VoiceEntry[]
  }
}

const MAX_LOG_LENGTH = 200

export function logVoice(ev: string, d?: object): void {
  const entries = [...(window.__voice_debug ?? []), { t: new Date().toISOString(), ev, d }]
  window.__voice_debug = entries.slice(-MAX_LOG_LENGTH)
  console.debug('[voice]', ev, d ?? '')
}

/** Returns the facts about a session description that may be logged: its length and whether it contains audio. */
export const describeSdp = (sdp: string) => ({ length: sdp.length, hasAudio: sdp.includes('m=audio') })

export const errorText = (error: unknown) =>
  error instanceof Error ? `${error.name}: ${error.message}` : String(error)
