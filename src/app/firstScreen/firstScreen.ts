import { nextFrame, quietMoment } from '../../shell/hooks/moments'
import { stillFromStart } from '../../shell/motion/stillFromStart'
import { BOOT_SPLASH_MS, takeSplashTurn } from '../../shell/overlays/splashTurn'
import { isKestaniContext } from '../../shell/product/isKestaniContext'
import { LANDING_SCREEN, LOBBY_SCREEN, SPLASH_SCREEN } from './screenNames'
import './firstScreen.css'

/** The application does not wait longer for its own herald; letters that are late appear in a face of the device. */
const SHOWN_WITHIN_MS = 700

/** Some pages are so small that they come with the application and tell nobody. */
const DRAWN_WITHIN_MS = 3000

/** Nor does what waits for the first page wait longer for a moment of rest after it. */
const RESTS_WITHIN_MS = 500

/** The pages whose top is drawn when the application is built. */
const PAGES: Readonly<Record<string, string>> = { '/': LANDING_SCREEN, '/lobby': LOBBY_SCREEN }

let tellDrawn = () => {}
/** The first page stands on the screen: what it does not show may come now. */
export const firstPageDrawn = new Promise<void>((resolve) => {
  tellDrawn = resolve
  setTimeout(resolve, DRAWN_WITHIN_MS)
})

let screen: HTMLElement | undefined
let isOver = false
let pressed: string | undefined

const CONTROLS = 'a, button, .mode-tile'
/** By its name a control is found again in the page itself, which may have others beside it. */
const nameOf = (control: HTMLElement) => control.getAttribute('aria-label') ?? control.textContent ?? ''

const within = (ms: number, wait: Promise<unknown>) =>
  Promise.race([wait, new Promise((resolve) => setTimeout(resolve, ms))])

const stylesHere = () =>
  Promise.all(
    [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')]
      .filter((link) => !link.sheet)
      .map((link) => new Promise((resolve, reject) => Object.assign(link, { onload: resolve, onerror: reject }))),
  )

/** What a built page brings along, or what its head has asked for already. */
async function drawingOf(name: string): Promise<string> {
  const brought = document.getElementById(name)?.textContent
  const file = document.querySelector<HTMLLinkElement>(`link[as="fetch"][href*="${name}"]`)
  if (brought || !file) return brought ?? ''
  const answer = await fetch(file.href)
  return answer.ok ? answer.text() : ''
}

function elementsOf(drawn: string): DocumentFragment {
  const template = document.createElement('template')
  template.innerHTML = drawn
  return template.content
}

/** Ends when the visitor sees something, or need not wait for it. Never fails. */
export async function showFirstScreen(path: string): Promise<void> {
  if (isKestaniContext()) return
  stillFromStart()
  showSplash()
  if (path in PAGES && !document.hidden) await within(SHOWN_WITHIN_MS, showPage(PAGES[path])).catch(() => {})
}

/** The game's name. The application shows it where the page brings none along. */
function showSplash() {
  const drawn = document.getElementById(SPLASH_SCREEN)?.textContent
  if (!drawn || !takeSplashTurn()) return
  const [picture] = elementsOf(drawn).children
  document.body.append(picture)
  setTimeout(() => picture.remove(), BOOT_SPLASH_MS)
}

async function showPage(name: string) {
  const drawn = await drawingOf(name)
  if (!drawn) return
  const page = elementsOf(drawn)
  await stylesHere()
  // Laid out once, in its own faces: a second time would keep a slow phone.
  const faces = document.fonts.load('16px Inter, Cinzel, Signs', page.textContent ?? '')
  await within(SHOWN_WITHIN_MS / 2, faces).catch(() => {})
  if (isOver) return
  const shown = document.createElement('div')
  screen = shown
  shown.className = 'first-screen'
  shown.append(page)
  // See `pressAgain`.
  shown.addEventListener('click', (event) => {
    event.preventDefault()
    const control = event.target instanceof Element && event.target.closest<HTMLElement>(CONTROLS)
    if (control) pressed = nameOf(control)
  })
  // Above the place of the page, which would take the presses.
  document.getElementById('root')?.after(shown)
  // After the second one it is painted.
  await nextFrame()
  await nextFrame()
}

async function restAfterPaint() {
  await nextFrame()
  await nextFrame()
  await quietMoment(RESTS_WITHIN_MS)
}

/** What has come in with the first screen does not come in again. */
function endEntrances() {
  for (const animation of document.getElementById('root')?.getAnimations({ subtree: true }) ?? [])
    if (animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY) animation.finish()
}

/** The page itself is drawn: its first screen goes, in the same frame. */
export function endFirstScreen() {
  if (isOver) return
  isOver = true
  if (screen) endEntrances()
  screen?.remove()
  screen = undefined
  restAfterPaint().then(tellDrawn)
}

/** Does what a visitor wanted from the first screen, when the page has taken note of its address. */
export function pressAgain() {
  if (pressed === undefined) return
  const controls = [...document.querySelectorAll<HTMLElement>(CONTROLS)]
  controls.find((control) => nameOf(control) === pressed)?.click()
  pressed = undefined
}
