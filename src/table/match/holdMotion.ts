/** Elements with CSS animations, which would continue while the match is paused. */
const PASSING = '.pt-trick-area, .pt-reveal'

/** Pauses their animations. The returned function resumes them. */
export function holdMotion(): () => void {
  const held = [...document.querySelectorAll(PASSING)]
    .flatMap((piece) => piece.getAnimations?.({ subtree: true }) ?? [])
    .filter(({ playState }) => playState === 'running')
    .map((animation) => ({ animation, currentTime: animation.currentTime }))
  for (const { animation } of held) animation.pause()
  return () => {
    for (const { animation, currentTime } of held) {
      // On a hidden page the pause takes effect only with the next frame, so the position is restored.
      animation.currentTime = currentTime
      animation.play()
    }
  }
}
