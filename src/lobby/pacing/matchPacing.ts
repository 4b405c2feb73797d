import type { MatchPacingMode } from '../../engine/players/botPacing'
import { readText, writeText } from '../../shell/storage/storage'

export type { MatchPacingMode }

/** Speeds at which the bots play in matches on this device. */
export const MATCH_PACING_MODES: readonly MatchPacingMode[] = ['fast', 'standard', 'slow']

const KEY = 'velmora304.matchPacing.v1'
const CHANGED = 'velmora304-match-pacing-changed'

declare global {
  interface Window {
    /** The selected speed. Bots read this value before each move. */
    __v304_pacingMode?: string
  }
}

const isMode = (value: unknown): value is MatchPacingMode => MATCH_PACING_MODES.some((mode) => mode === value)

function readMatchPacing(): MatchPacingMode {
  const stored = readText(KEY)
  return isMode(stored) ? stored : 'standard'
}

/** Makes the stored speed available to the bots, and updates it after a change in another tab. */
export function initMatchPacing(): MatchPacingMode {
  const mode = readMatchPacing()
  publish(mode)
  window.addEventListener('storage', ({ key }) => {
    if (key !== KEY && key !== null) return
    publish(readMatchPacing())
    window.dispatchEvent(new Event(CHANGED))
  })
  return mode
}

/**
 * Returns the selected speed. If the browser's storage is not available, the speed is remembered until the page is
 * reloaded.
 */
export function currentMatchPacing(): MatchPacingMode {
  const mode = window.__v304_pacingMode
  return isMode(mode) ? mode : readMatchPacing()
}

export function setMatchPacing(mode: MatchPacingMode) {
  if (!isMode(mode)) return
  writeText(KEY, mode)
  publish(mode)
  if (typeof window !== 'undefined') window.dispatchEvent(new Event(CHANGED))
}

export function subscribeMatchPacing(listener: () => void): () => void {
  const onChange = () => listener()
  window.addEventListener(CHANGED, onChange)
  return () => window.removeEventListener(CHANGED, onChange)
}

function publish(mode: MatchPacingMode) {
  if (typeof window !== 'undefined') window.__v304_pacingMode = mode
}
