import type { MatchPacingMode } from '../../engine/players/botPacing'
import { readText, writeText } from '../../shell/storage/storage'

export type { MatchPacingMode }

/** Speeds at which the bots play in matches on this device. */
export const MATCH_PACING_MODES: readonly MatchPacingMode[] = ['fast', 'standard', 'slow']

const PACING_KEY = 'velmora304.matchPacing.v1'
const CHANGE_EVENT = 'velmora304-match-pacing-changed'

declare global {
  interface Window {
    /** The selected speed. Bots read this value before each move. */
    __v304_pacingMode?: string
  }
}

const isPacingMode = (value: unknown): value is MatchPacingMode => MATCH_PACING_MODES.some((mode) => mode === value)

function readMatchPacing(): MatchPacingMode {
  const stored = readText(PACING_KEY)
  return isPacingMode(stored) ? stored : 'standard'
}

/** Makes the stored speed available to the bots, and updates it after a change in another tab. */
export function initMatchPacing(): MatchPacingMode {
  const mode = readMatchPacing()
  publishMode(mode)
  window.addEventListener('storage', ({ key }) => {
    if (key !== PACING_KEY && key !== null) return
    publishMode(readMatchPacing())
    window.dispatchEvent(new Event(CHANGE_EVENT))
  })
  return mode
}

/**
 * Returns the selected speed. If the browser's storage is not available, the speed is remembered until the page is
 * reloaded.
 */
export function currentMatchPacing(): MatchPacingMode {
  const mode = window.__v304_pacingMode
  return isPacingMode(mode) ? mode : readMatchPacing()
}

export function setMatchPacing(mode: MatchPacingMode) {
  if (!isPacingMode(mode)) return
  writeText(PACING_KEY, mode)
  publishMode(mode)
  if (typeof window !== 'undefined') window.dispatchEvent(new Event(CHANGE_EVENT))
}

export function subscribeMatchPacing(listener: () => void): () => void {
  const onChange = () => listener()
  window.addEventListener(CHANGE_EVENT, onChange)
  return () => window.removeEventListener(CHANGE_EVENT, onChange)
}

function publishMode(mode: MatchPacingMode) {
  if (typeof window !== 'undefined') window.__v304_pacingMode = mode
}
