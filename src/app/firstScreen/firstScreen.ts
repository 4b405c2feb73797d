import { consentStore } from '../../shell/consent/consent'
import { nextFrame, whenIdle } from '../../shell/hooks/scheduling'
import { applyReducedMotionEarly } from '../../shell/motion/applyReducedMotionEarly'
import { BOOT_SPLASH_MS, claimSplash } from '../../shell/overlays/claimSplash'
import {
  invitedTable,
  isPortraitPage,
  PORTRAIT_PHONE_QUERY,
  turnableDeviceQuery,
} from '../../shell/overlays/portraitPages'
import { reserveBannerSpace } from '../../shell/overlays/reserveBannerSpace'
import { isKestaniContext, isKestaniHost } from '../../shell/product/isKestaniContext'
import { currentGameName } from '../../shell/product/product'
import { readText, removeText, writeText } from '../../shell/storage/storage'
import { pageOf } from '../pages'
import { controlAt, controlId, findControl, handOver } from './handOver'
import {
  COOKIE_BANNER,
  GAME_NAME_PLACEHOLDER,
  INVITATION_SCREEN,
  KESTANI_LANDING_SCREEN,
  KESTANI_SPLASH_SCREEN,
  LANDING_SCREEN,
  LOBBY_SCREEN,
  ROTATE_SCREEN,
  ROTATE_TO_TABLE_SCREEN,
  SPLASH_SCREEN,
  TABLE_CODE_PLACEHOLDER,
  WELCOME_SCREEN,
} from './screenNames'
import './firstScreen.css'

/** Maximum time to wait for the prerendered screen before the application starts. */
const FIRST_SCREEN_TIMEOUT_MS = 700

/** Maximum time to wait for the fonts of the prerendered screen. */
const FONTS_TIMEOUT_MS = 500

/**
 * After this time the first page counts as rendered. Small pages in the main bundle do not report their first render.
 */
const FIRST_PAGE_TIMEOUT_MS = 3000

/** Maximum time to wait for an idle browser after the first page has rendered. */
const FIRST_IDLE_TIMEOUT_MS = 500

/** Session storage key for `pressedControl`. */
const PRESSED_CONTROL_KEY = 'velmora304:pressedControl'

/** The buttons that answer the cookie banner, and whether they accept the optional cookies. */
const COOKIE_ANSWERS: Readonly<Record<string, boolean>> = {
  'cookie-consent-accept': true,
  'cookie-consent-reject': false,
}

/** Pages with a prerendered first screen. */
const PAGES: Readonly<Record<string, string>> = {
  '/': LANDING_SCREEN,
  '/lobby': LOBBY_SCREEN,
  '/onboarding': WELCOME_SCREEN,
  '/kestani29': KESTANI_LANDING_SCREEN,
}

/** Returns the prerendered screen for a page, and the table to which the URL invites the player. */
function firstScreenOf({ pathname: path, search }: URL): { name?: string; table?: string } {
  const pathname = path.replace(/(.)\/$/, '$1')
  const code = invitedTable(pathname, search)?.toUpperCase()
  const table = code && /^[A-Z0-9]{6}$/.test(code) ? code : undefined
  if (window.matchMedia(PORTRAIT_PHONE_QUERY).matches && !isPortraitPage(pathname)) {
    // The application asks for a wider window.
    if (!window.matchMedia(turnableDeviceQuery()).matches) return {}
    if (table) return { name: ROTATE_TO_TABLE_SCREEN, table }
    // Unknown URLs lead to the landing page, which can be used in portrait orientation.
    return { name: pageOf(pathname, search) && ROTATE_SCREEN }
  }
  if (table && /^\/(r\/|private-table$)/.test(pathname)) return { name: INVITATION_SCREEN, table }
  // The other screens contain the name of Velmora 304.
  if (isKestaniHost() && pathname !== '/kestani29') return {}
  // The query contains the later steps of the onboarding.
  if (pathname === '/onboarding' && search) return {}
  return { name: PAGES[pathname] }
}

let resolveFirstPage = () => {}
/** Resolves when the first page is visible. Work that this page does not need starts after that. */
export const firstPageRendered = new Promise<void>((resolve) => {
  resolveFirstPage = resolve
  setTimeout(resolve, FIRST_PAGE_TIMEOUT_MS)
})

let screen: HTMLElement | undefined
let hasSplash = false
let isFirstScreenOver = false
/** Id of the control that was pressed on the prerendered page. */
let pressedControl = readPressedControl()
const scrolledElements = new Set<Element>()

/** Returns the control that was pressed before a reload. Players may reload a page that is taking long to arrive. */
function readPressedControl(): string | null {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (navigation?.type === 'reload') return readText(PRESSED_CONTROL_KEY, 'session')
  removeText(PRESSED_CONTROL_KEY, 'session')
  return null
}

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
export async function showFirstScreen(url: URL): Promise<void> {
  applyReducedMotionEarly()
  showSplash()
  const { name, table = '' } = firstScreenOf(url)
  if (name && !document.hidden) await raceWithTimeout(FIRST_SCREEN_TIMEOUT_MS, showPage(name, table)).catch(() => {})
}

/**
 * Shows the prerendered splash screen with the game's name. If the HTML page contains none, the application renders the
 * splash screen later.
 */
function showSplash() {
  const name = isKestaniContext() ? KESTANI_SPLASH_SCREEN : SPLASH_SCREEN
  const markup = document.getElementById(name)?.textContent
  if (!markup || !claimSplash()) return
  const [picture] = parseHtml(markup).children
  document.body.append(picture)
  hasSplash = true
  setTimeout(() => picture.remove(), BOOT_SPLASH_MS)
}

async function showPage(name: string, table: string) {
  const markup = await screenMarkup(name)
  if (!markup) return
  const texts = markup.replace(TABLE_CODE_PLACEHOLDER, table).replace(GAME_NAME_PLACEHOLDER, currentGameName())
  const page = parseHtml(texts)
  await whenStylesLoad()
  // Waiting for the fonts avoids a second layout, which is slow on phones.
  const fonts = document.fonts.load('16px Inter, Cinzel, Signs', page.textContent ?? '')
  await raceWithTimeout(FONTS_TIMEOUT_MS, fonts).catch(() => {})
  if (isFirstScreenOver) return
  const container = document.createElement('div')
  screen = container
  container.className = `first-screen ${name}`
  container.append(page)
  container.addEventListener('scroll', ({ target }) => target instanceof Element && scrolledElements.add(target), true)
  // The prerendered page cannot respond to clicks yet. The clicked control is stored for `replayClick`.
  container.addEventListener('click', (event) => {
    event.preventDefault()
    const control = controlAt(event.target)
    const id = controlId(control)
    if (!control || !id) return
    pressedControl = id
    writeText(PRESSED_CONTROL_KEY, pressedControl, 'session')
    container.querySelector('[aria-busy]')?.removeAttribute('aria-busy')
    control.setAttribute('aria-busy', 'true')
  })
  // After a tap that `clickOnRelease` handles, browsers would send another click to the real page.
  container.addEventListener('touchend', (event) => container.isConnected || event.preventDefault())
  clickOnRelease()
  // Inserted after the root element, so that clicks hit the prerendered page and not the real one below it.
  document.getElementById('root')?.after(container)
  showCookieBanner(name, container)
  if (pressedControl) findControl(pressedControl, container)?.setAttribute('aria-busy', 'true')
  // The splash screen would hide the entrance animations.
  if (hasSplash) skipEntranceAnimations(container)
  // The browser has painted the prerendered page by the second frame.
  await nextFrame()
  await nextFrame()
}

/** Clicks the pressed control if the real page appears between press and release. Browsers would send no click. */
function clickOnRelease() {
  let pressed: HTMLElement | null = null
  const onPress = ({ button, target }: PointerEvent) => {
    pressed = button === 0 ? controlAt(target) : null
  }
  const onRelease = ({ target }: PointerEvent) => {
    if (pressed?.isConnected || !pressed?.closest('.first-screen')) return
    const control = controlAt(target)
    if (controlId(control) === controlId(pressed)) control?.click()
  }
  window.addEventListener('pointerdown', onPress, true)
  window.addEventListener('pointerup', onRelease, true)
}

/** Adds the prerendered cookie banner to the first screen, unless the player has answered it already. */
function showCookieBanner(screenName: string, container: HTMLElement) {
  const markup = document.getElementById(COOKIE_BANNER)?.textContent
  if (!markup || consentStore.read() || screenName.startsWith(ROTATE_SCREEN)) return
  container.append(parseHtml(markup))
  const banner = container.querySelector<HTMLElement>('.cookie-consent')
  reserveBannerSpace(banner)
  // An answer counts at once, because `replayClick` repeats only the last click.
  banner?.addEventListener('click', (event) => {
    const accepts = COOKIE_ANSWERS[controlId(controlAt(event.target)) ?? '']
    if (accepts === undefined) return
    event.stopPropagation()
    consentStore.save({ analytics: accepts, marketing: accepts })
    banner.remove()
    reserveBannerSpace(null)
  })
}

async function idleAfterPaint() {
  await nextFrame()
  await nextFrame()
  await whenIdle(FIRST_IDLE_TIMEOUT_MS)
}

function skipEntranceAnimations(page: HTMLElement) {
  for (const animation of page.getAnimations({ subtree: true }))
    if (animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY) animation.finish()
}

/** Removes the prerendered screen in the same frame in which the real page appears. */
export function endFirstScreen() {
  if (isFirstScreenOver) return
  isFirstScreenOver = true
  const realPage = document.getElementById('root')
  realPage?.setAttribute('data-has-shown-page', '')
  if (screen && realPage) {
    // The prerendered screen has already played the entrance animations.
    skipEntranceAnimations(realPage)
    handOver(screen, scrolledElements, realPage)
    screen.remove()
  }
  screen = undefined
  idleAfterPaint().then(resolveFirstPage)
}

/** Repeats a click on the prerendered screen, once the real page can handle it. */
export function replayClick() {
  const realPage = document.getElementById('root')
  if (pressedControl && realPage) findControl(pressedControl, realPage)?.click()
  pressedControl = null
  removeText(PRESSED_CONTROL_KEY, 'session')
}
