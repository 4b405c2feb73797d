/** Elements with CSS animations that have to stop while the match is paused. */
const ANIMATED_ELEMENTS = '.pt-trick-area, .pt-reveal'

/** Pauses the animations of the trick and of the revealed trump card. Returns the function that resumes them. */
export function pauseAnimations(): () => void {
  const pausedAnimations = [...document.querySelectorAll(ANIMATED_ELEMENTS)]
    .flatMap((element) => element.getAnimations?.({ subtree: true }) ?? [])
    .filter(({ playState }) => playState === 'running')
    .map((animation) => ({ animation, currentTime: animation.currentTime }))
  for (const { animation } of pausedAnimations) animation.pause()
  return () => {
    for (const { animation, currentTime } of pausedAnimations) {
      // On a hidden page an animation continues until the next frame, so it is set back to the time at which it was
      // paused.
      animation.currentTime = currentTime
      animation.play()
    }
  }
}
