const STAGE_CANVAS = { width: 1280, height: 720 }
const MIN_SCALE = 0.05
const MAX_SCALE = 4

/** The size of the screen without the safe-area insets, in CSS pixels. */
export interface ViewportMetrics {
  readonly vw: number
  readonly vh: number
  readonly scale: number
  readonly orientation: 'landscape' | 'portrait'
  /** The safe-area insets: top, right, bottom, left. */
  readonly insets: readonly number[]
}

/** Returns the scale at which the game page's artboard fits the screen. */
function stageScale(vw: number, vh: number): number {
  if (!(Number.isFinite(vw) && Number.isFinite(vh) && vw > 0 && vh > 0)) return 1
  const fit = Math.min(vw / STAGE_CANVAS.width, vh / STAGE_CANVAS.height)
  return Math.min(MAX_SCALE, Math.max(MIN_SCALE, fit))
}

export function viewportMetrics(width: number, height: number, insets: readonly number[]): ViewportMetrics {
  const [top = 0, right = 0, bottom = 0, left = 0] = insets
  const vw = Math.max(1, width - left - right)
  const vh = Math.max(1, height - top - bottom)
  return { vw, vh, scale: stageScale(vw, vh), orientation: vw >= vh ? 'landscape' : 'portrait', insets }
}
