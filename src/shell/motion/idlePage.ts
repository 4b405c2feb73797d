/** Time without input after which a page counts as idle. */
export const IDLE_AFTER_MS = 60_000
const CHECK_INTERVAL_MS = 5000

const INPUT_EVENTS = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'touchstart', 'scroll']

/** Elements that players watch without touching the page, such as a running match or a waiting room. */
const WATCHED_ELEMENTS = '[data-watched]'

const isEndless = ({ effect }: Animation) => effect?.getComputedTiming().iterations === Number.POSITIVE_INFINITY

let pausedAnimations: Animation[] = []
let isIdle = false

export const isPageIdle = () => isIdle

function pauseEndlessAnimations() {
  isIdle = true
  // All animations are read again at each check, because new ones may have started.
  const endlessAnimations = document
    .getAnimations()
    .filter((animation) => animation.playState === 'running' && isEndless(animation))
  for (const animation of endlessAnimations) animation.pause()
  pausedAnimations.push(...endlessAnimations)
}

function resumeAnimations() {
  isIdle = false
  // Animations of removed elements are no longer paused. Calling `play()` would restart them.
  for (const animation of pausedAnimations) if (animation.playState === 'paused') animation.play()
  pausedAnimations = []
}

/**
 * Pauses endless decorative animations after a minute without input, which saves battery. Hidden pages are skipped,
 * because browsers do not render them.
 */
export function pauseWhenIdle(): () => void {
  let lastInputAt = Date.now()
  const check = () => {
    if (document.hidden) return
    const isUnattended = Date.now() - lastInputAt >= IDLE_AFTER_MS && !document.querySelector(WATCHED_ELEMENTS)
    if (isUnattended) pauseEndlessAnimations()
    else if (isIdle) resumeAnimations()
  }
  const handleInput = () => {
    lastInputAt = Date.now()
    if (isIdle) resumeAnimations()
  }
  // Ignores `visibilitychange` events while the page is hidden. One also fires when the browser leaves the page, and
  // reading the animations would then delay the next page.
  const handleReturn = () => {
    if (!document.hidden) handleInput()
  }
  const timer = setInterval(check, CHECK_INTERVAL_MS)
  document.addEventListener('visibilitychange', handleReturn)
  for (const type of INPUT_EVENTS) window.addEventListener(type, handleInput, { capture: true, passive: true })
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', handleReturn)
    for (const type of INPUT_EVENTS) window.removeEventListener(type, handleInput, { capture: true })
    resumeAnimations()
  }
}
