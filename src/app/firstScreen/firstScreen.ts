import { nextFrame, whenIdle } from '../../shell/hooks/scheduling'
import { applyReducedMotionEarly } from '../../shell/motion/applyReducedMotionEarly'
import { BOOT_SPLASH_MS, claimSplash } from '../../shell/overlays/claimSplash'
import { isKestaniContext } from '../../shell/product/isKestaniContext'
import { LANDING_SCREEN, LOBBY_SCREEN, SPLASH_SCREEN } from './screenNames'
import './firstScreen.css'

/**
 * Maximum time to wait for the prerendered screen before the application starts. Half of this time is the limit for
 * loading its fonts.
 */
const FIRST_SCREEN_TIMEOUT_MS = 700

/**
 * After this time the first page counts as rendered. Small pages in the main bundle do not report their first render.
 */
const FIRST_PAGE_TIMEOUT_MS = 3000

/** Maximum time to wait for an idle browser after the first page has rendered. */
const FIRST_IDLE_TIMEOUT_MS = 500

/** Pages with a prerendered first screen. */
const PAGES: Readonly<Record<string, string>> = { '/': LANDING_SCREEN, '/lobby': LOBBY_SCREEN }

let resolveFirstPage = () => {}
/** Resolves when the first page is visible. Work that this page does not need starts after that. */
export const firstPageRendered = new Promise<void>((resolve) => {
  resolveFirstPage = resolve
  setTimeout(resolve, FIRST_PAGE_TIMEOUT_MS)
})

let screen: HTMLElement | undefined
let isFirstScreenOver = false
let pressedControlName: string | undefined

const CONTROLS = 'a, button, .mode-tile'
/**
 * Returns the accessible name of a control on the prerendered page. The name identifies the same control on the real
 * page, which may contain additional controls.
 */
const accessibleNameOf = (control: HTMLElement) => control.getAttribute('aria-label') ?? control.textContent ?? ''

const raceWithTimeout = (ms: number, promise: Promise<unknown>) =>
  Promise.race([promise, new Promise((resolve) => setTimeout(resolve, ms))])

/**
 * Resolves when the style sheets that are now in the page's head have loaded. A script in the HTML page repeats failed
 * downloads.
 */
export function whenStylesLoad(): Promise<void> {
  const links = () => [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')]
  // Browsers create an empty style sheet after a failed download.
  const isLoaded = (link: HTMLLinkElement) => link.sheet !== null && !('failed' in link.dataset)
  const urls = new Set(links().map((link) => link.href))
  return new Promise((resolve) => {
    const check = () => {
      if (links().some((link) => urls.has(link.href) && !isLoaded(link))) return
      document.removeEventListener('load', check, true)
      resolve()
    }
    document.addEventListener('load', check, true)
    check()
  })
}

/**
 * Returns the prerendered HTML. It is either embedded in the HTML page or in a separate file that the page preloads.
 */
async function screenMarkup(name: string): Promise<string> {
  const embeddedMarkup = document.getElementById(name)?.textContent
  const file = document.querySelector<HTMLLinkElement>(`link[as="fetch"][href*="${name}"]`)
  if (embeddedMarkup || !file) return embeddedMarkup ?? ''
  const result = await fetch(file.href)
  return result.ok ? result.text() : ''
}

function parseHtml(markup: string): DocumentFragment {
  const template = document.createElement('template')
  template.innerHTML = markup
  return template.content
}

/**
 * Shows the prerendered splash screen and page. Resolves when the page is visible, or if there is none. Never rejects.
 */
export async function showFirstScreen(path: string): Promise<void> {
  if (isKestaniContext()) return
  applyReducedMotionEarly()
  showSplash()
  if (path in PAGES && !document.hidden)
    await raceWithTimeout(FIRST_SCREEN_TIMEOUT_MS, showPage(PAGES[path])).catch(() => {})
}

/**
 * Shows the prerendered splash screen with the game's name. If the HTML page contains none, the application renders the
 * splash screen later.
 */
function showSplash() {
  const markup = document.getElementById(SPLASH_SCREEN)?.textContent
  if (!markup || !claimSplash()) return
  const [picture] = parseHtml(markup).children
  document.body.append(picture)
  setTimeout(() => picture.remove(), BOOT_SPLASH_MS)
}

async function showPage(name: string) {
  const markup = await screenMarkup(name)
  if (!markup) return
  const page = parseHtml(markup)
  await whenStylesLoad()
  // Waiting for the fonts avoids a second layout, which is slow on phones.
  const fonts = document.fonts.load('16px Inter, Cinzel, Signs', page.textContent ?? '')
  await raceWithTimeout(FIRST_SCREEN_TIMEOUT_MS / 2, fonts).catch(() => {})
  if (isFirstScreenOver) return
  const container = document.createElement('div')
  screen = container
  container.className = 'first-screen'
  container.append(page)
  // The prerendered page cannot respond to clicks yet. The name of the clicked control is stored for `replayClick`.
  container.addEventListener('click', (event) => {
    event.preventDefault()
    const control = event.target instanceof Element && event.target.closest<HTMLElement>(CONTROLS)
    if (control) pressedControlName = accessibleNameOf(control)
  })
  // Inserted after the root element, so that clicks hit the prerendered page and not the real one below it.
  document.getElementById('root')?.after(container)
  // The browser has painted the prerendered page by the second frame.
  await nextFrame()
  await nextFrame()
}

async function idleAfterPaint() {
  await nextFrame()
  await nextFrame()
  await whenIdle(FIRST_IDLE_TIMEOUT_MS)
}

/** Skips the page's entrance animations, because the prerendered screen has already played them. */
function skipEntranceAnimations() {
  for (const animation of document.getElementById('root')?.getAnimations({ subtree: true }) ?? [])
    if (animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY) animation.finish()
}

/** Removes the prerendered screen in the same frame in which the real page appears. */
export function endFirstScreen() {
  if (isFirstScreenOver) return
  isFirstScreenOver = true
  if (screen) skipEntranceAnimations()
  screen?.remove()
  screen = undefined
  idleAfterPaint().then(resolveFirstPage)
}

/** Repeats a click on the prerendered screen, once the real page can handle it. */
export function replayClick() {
  if (pressedControlName === undefined) return
  const controls = [...document.querySelectorAll<HTMLElement>(CONTROLS)]
  controls.find((control) => accessibleNameOf(control) === pressedControlName)?.click()
  pressedControlName = undefined
}
