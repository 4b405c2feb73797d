/** Won cards fly by the browser's own clock, which does not wait with the match. */
const COLLECTING = '.pt-trick-slot[data-collecting]'

/** Stops the trick that is being collected; the answer lets it go on from there. */
export function holdTrick(): () => void {
  const held = [...document.querySelectorAll(COLLECTING)]
    .flatMap((slot) => slot.getAnimations?.() ?? [])
    .filter(({ playState }) => playState === 'running')
    .map((animation) => ({ animation, currentTime: animation.currentTime }))
  for (const { animation } of held) animation.pause()
  return () => {
    for (const { animation, currentTime } of held) {
      // A hidden page draws no frame in which the pause could begin.
      animation.currentTime = currentTime
      animation.play()
    }
  }
}
