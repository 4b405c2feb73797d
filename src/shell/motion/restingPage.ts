/** So long nobody has to touch a page for it to rest. */
export const RESTS_AFTER_MS = 60_000
const LOOKS_EVERY_MS = 5000

const TOUCHES = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'touchstart', 'scroll']

/** Marks the places that people watch without touching them: a table at play, a room that fills. */
const WATCHED = '[data-watched]'

const isEndless = ({ effect }: Animation) => effect?.getComputedTiming().iterations === Number.POSITIVE_INFINITY

let stilled: Animation[] = []
let isResting = false

export const isPageResting = () => isResting

function rest() {
  isResting = true
  // Again and again, since something may have come by itself.
  const moving = document.getAnimations().filter((each) => each.playState === 'running' && isEndless(each))
  for (const animation of moving) animation.pause()
  stilled.push(...moving)
}

function wake() {
  isResting = false
  // What has left the page since then must not begin anew.
  for (const animation of stilled) if (animation.playState === 'paused') animation.play()
  stilled = []
}

/** Ornaments that move without end stand still once nobody has touched the page for a minute. Out of sight it draws nothing anyway. */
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
  // A page that is left for another one is hidden, too: to look at its animations then would hold up the next.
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
