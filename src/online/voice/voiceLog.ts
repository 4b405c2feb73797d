type VoiceEntry = { t: string; ev: string; d?: object }

declare global {
  interface Window {
    /** What the voice chat last did, for whoever looks into a silent table. Never what was offered or answered. */
    __voice_debug?: VoiceEntry[]
  }
}

const LONGEST_LOG = 200

export function logVoice(ev: string, d?: object): void {
  const entries = [...(window.__voice_debug ?? []), { t: new Date().toISOString(), ev, d }]
  window.__voice_debug = entries.slice(-LONGEST_LOG)
  console.debug('[voice]', ev, d ?? '')
}

/** How much was said, and whether there is sound in it. */
export const sizeOf = (sdp: string) => ({ length: sdp.length, hasAudio: sdp.includes('m=audio') })

export const wordsOf = (error: unknown) => (error instanceof Error ? `${error.name}: ${error.message}` : String(error))
