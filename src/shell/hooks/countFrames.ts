/**
 * Animates a number with a cubic ease-out and calls `show` in each frame, at the end with exactly `to`. Returns a
 * function that stops the animation.
 */
export function countFrames(from: number, to: number, durationMs: number, show: (value: number) => void): () => void {
  const start = performance.now()
  let frame = requestAnimationFrame(function step(time) {
    const progress = Math.min(1, Math.max(0, (time - start) / durationMs))
    if (progress < 1) {
      show(from + (to - from) * (1 - (1 - progress) ** 3))
      frame = requestAnimationFrame(step)
    } else show(to)
  })
  return () => cancelAnimationFrame(frame)
}
