/** Time without input after which a page counts as idle. */
export const RESTS_AFTER_MS = 60_000
const LOOKS_EVERY_MS = 5000

const TOUCHES = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'touchstart', 'scroll']

/** Elements that players watch without touching the page, such as a running match or a waiting room. */
const WATCHED = '[data-watched]'

const isEndless = ({ effect }: Animation) => effect?.getComputedTiming().iterations === Number.POSITIVE_INFINITY

let stilled: Animation[] = []
let isResting = false

export const isPageResting = () => isResting

function rest() {
  isResting = true
  // All animations are read again at each check, because new ones may have started.
  const moving = document.getAnimations().filter((each) => each.playState === 'running' && isEndless(each))
  for (const animation of moving) animation.pause()
  stilled.push(...moving)
}

function wake() {
  isResting = false
  // Calling `play()` on an animation whose element has been removed would restart the animation.
  for (const animation of stilled) if (animation.playState === 'paused') animation.play()
  stilled = []
}

/**
 * Pauses endless decorative animations after a minute without input, which saves battery. Hidden pages are skipped,
 * because browsers do not render them.
 */
export function restWhenLeft(): () => void {
  let touchedAt = Date.now()
  const look = () => {
    if (document.hidden) return
    const isLeft = Date.now() - touchedAt >= RESTS_AFTER_MS && !document.querySelector(WATCHED)
    if (isLeft) rest()
    else if (isResting) wake()
  }
  const touch = () => {
    touchedAt = Date.now()
    if (isResting) wake()
  }
  // `visibilitychange` also fires when the browser leaves the page. Reading the animations then would delay the next
  // page.
  const come = () => {
    if (!document.hidden) touch()
  }
  const timer = setInterval(look, LOOKS_EVERY_MS)
  document.addEventListener('visibilitychange', come)
  for (const type of TOUCHES) window.addEventListener(type, touch, { capture: true, passive: true })
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', come)
    for (const type of TOUCHES) window.removeEventListener(type, touch, { capture: true })
    wake()
  }
}
