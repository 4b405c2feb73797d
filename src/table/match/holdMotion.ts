/** The cards of a trick and the news of the trump come and go by the browser's own clock, which does not wait with the match. */
const PASSING = '.pt-trick-area, .pt-reveal'

/** Stops them where they are; the answer lets them go on from there. */
export function holdMotion(): () => void {
  const held = [...document.querySelectorAll(PASSING)]
    .flatMap((piece) => piece.getAnimations?.({ subtree: true }) ?? [])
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
