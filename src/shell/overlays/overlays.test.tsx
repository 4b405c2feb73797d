// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { cookieSettingsOpen, hasConsent } from '../consent/consent'
import { BootSplash } from './BootSplash'
import { CookieConsent } from './CookieConsent'
import { BOOT_SPLASH_MS } from './claimSplash'
import { InstallPrompt } from './InstallPrompt'
import { OrientationGate } from './OrientationGate'
import { PORTRAIT_PHONE_QUERY, turnableDeviceQuery } from './portraitPages'

// The components keep consent, the splash and the last dismissal in storage, so leftovers would
// hide prompts in the next test. Unmounting comes first, while the mocks and fake timers that the
// components use are still in place. Tests that change the address put it back themselves.
afterEach(() => {
  cleanup()
  localStorage.clear()
  sessionStorage.clear()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

/**
 * The path reaches components through the router alone and window.location stays as it was. Tests
 * that depend on the game in the URL therefore call replaceState as well.
 */
const at = (path: string, element: ReactNode) => <MemoryRouter initialEntries={[path]}>{element}</MemoryRouter>
/**
 * Matches exactly the two queries of the orientation gate, compared as strings. Others, such as
 * the one for standalone display mode, do not match, so the page does not count as installed.
 */
const holdPhoneUpright = () =>
  vi.spyOn(window, 'matchMedia').mockImplementation((query) => {
    const matches = [PORTRAIT_PHONE_QUERY, turnableDeviceQuery()].includes(query)
    // The EventTarget supplies the listener methods of a MediaQueryList. No change event is sent,
    // so the phone stays upright for the whole test.
    return Object.assign(new EventTarget(), { matches }) as MediaQueryList
  })

// The pair /about and /aboutus shows that an exempt path covers whole segments, not every path
// that begins with the same letters.
test.each([
  ['/lobby', true],
  ['/', false],
  ['/legal/privacy', false],
  ['/rules', false],
  ['/about', false],
  ['/aboutus', true],
  ['/support', false],
  ['/auth/native-callback', false],
])('a phone in portrait at %s shows the "rotate your device" screen: %s', (path, expected) => {
  holdPhoneUpright()
  render(at(path, <OrientationGate />))
  expect(screen.queryByTestId('orientation-gate') !== null).toBe(expected)
})

// The code can come from the join parameter, /r/ or /private-room/, and is shown in capitals even
// if the URL has it in lower case. An invitation alone is enough for the browser hint, so the user
// agent is not changed here.
test.each(['/private-table?join=abc123&tab=join', '/r/ABC123', '/private-room/ABC123'])(
  'a phone in portrait at %s says which table is waiting, and how to open it if the phone does not turn',
  (path) => {
    holdPhoneUpright()
    render(at(path, <OrientationGate />))
    expect(screen.getByTestId('orientation-gate').textContent).toMatch(/private table ABC123.*Open in browser/)
  },
)

// The rows give touch points, screen size and window size. A shorter screen side of 412 is below
// 600, so turning helps whatever the window or pointer is. For 820 the window must be at least 574
// by 820: 820 by 1106 passes, 405 is too narrow and 590 by 746 too low. For 1080 the minimum width
// is 756, so 700 fails even with a touch screen.
test.each([
  ['a phone held upright', 1, [412, 915], [412, 780], 'Rotate your device'],
  ['a phone with a mouse', 0, [412, 915], [412, 780], 'Rotate your device'],
  ['an upright phone with enlarged pages', 1, [412, 915], [206, 390], 'Rotate your device'],
  ['an iPad held upright', 1, [820, 1180], [820, 1106], 'Rotate your device'],
  ['half an iPad held upright', 1, [820, 1180], [405, 1106], 'Widen this window'],
  ['half an iPad held sideways', 1, [820, 1180], [590, 746], 'Widen this window'],
  ['a computer', 0, [1920, 1080], [700, 900], 'Widen this window'],
  ['a computer with a touch screen', 1, [1920, 1080], [700, 900], 'Widen this window'],
])('a narrow window on %s says what helps', (_, maxTouchPoints, [width, height], [innerWidth, innerHeight], title) => {
  // This replaces the browser's screen object. The assertion below uses the testing library's
  // screen, which is imported and stays intact.
  vi.stubGlobal('screen', { width, height })
  Object.assign(window, { innerWidth, innerHeight })
  vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(maxTouchPoints)
  render(at('/lobby', <OrientationGate />))
  expect(screen.getByTestId('orientation-gate').textContent).toContain(title)
})

test('in a messenger’s browser, every page says how to open it if the phone does not turn', () => {
  holdPhoneUpright()
  // The path /signin names no table, so the hint can come from the user agent alone.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (Linux; Android 14; Pixel 8; wv) [FB_IAB/FB4A]')
  render(at('/signin', <OrientationGate />))
  expect(screen.getByTestId('orientation-gate').textContent).toContain('Open in browser')
})

test('the splash is shown once per tab, with the name of the URL’s game', () => {
  vi.useFakeTimers()
  window.history.replaceState(null, '', '/kestani29/lobby')
  const { unmount } = render(<BootSplash />)
  expect(screen.getByTestId('boot-splash').dataset.game).toBe('kestani29')
  // The timer changes React state, so it has to run inside act for the assertion to see the
  // result.
  act(() => vi.advanceTimersByTime(BOOT_SPLASH_MS))
  expect(screen.queryByTestId('boot-splash')).toBeNull()
  unmount()
  // Session storage is still filled at this point, which makes the second mount behave like a
  // later one in the same tab.
  render(<BootSplash />)
  expect(screen.queryByTestId('boot-splash')).toBeNull()
  window.history.replaceState(null, '', '/')
})

test('cookie choices take effect only when saved', () => {
  const { unmount } = render(at('/', <CookieConsent />))
  const press = (name: string) => fireEvent.click(screen.getByTestId(`cookie-consent-${name}`))
  press('settings')
  press('toggle-analytics')
  press('cancel')
  expect(localStorage.getItem('velmora304:consent:v1')).toBeNull()
  // The switch was turned off and cancelled before. Saving now without touching it stores
  // analytics as true, so the form starts with analytics on and has dropped the cancelled change.
  press('settings')
  press('save')
  expect(screen.queryByTestId('cookie-consent')).toBeNull()
  expect(JSON.parse(localStorage.getItem('velmora304:consent:v1') ?? '')).toMatchObject({
    version: 1,
    analytics: true,
    marketing: false,
    necessary: true,
  })

  // The mock keeps the page from reloading and counts the calls.
  const reload = vi.spyOn(window.location, 'reload').mockReturnValue()
  // The banner is gone once a choice is saved, so the settings are opened through the shared
  // store. The write comes from outside React and needs act.
  const open = () => act(() => cookieSettingsOpen.write(true))
  open()
  press('toggle-analytics')
  press('cancel')
  open()
  const analytics = screen.getByTestId('cookie-consent-toggle-analytics')
  expect(analytics.getAttribute('aria-checked'), 'a cancelled change').toBe('true')
  press('toggle-analytics')
  press('save')
  expect(hasConsent('analytics')).toBe(false)
  expect(reload, 'services that are already running must end').toHaveBeenCalledOnce()

  unmount()
  // A stored record with version 2 and no choices does not count as an answer, so the banner
  // returns.
  localStorage.setItem('velmora304:consent:v1', '{"version":2}')
  render(at('/', <CookieConsent />))
  expect(screen.queryByTestId('cookie-consent')).not.toBeNull()
})

/**
 * Imitates the browser's install event with the two properties that the hook checks for, prompt
 * and userChoice. Returns the prompt mock, so that a test can count its calls.
 */
function offerInstall(outcome = 'accepted') {
  const offer = new Event('beforeinstallprompt', { cancelable: true })
  const prompt = vi.fn(() => Promise.resolve())
  act(() => {
    window.dispatchEvent(Object.assign(offer, { prompt, userChoice: Promise.resolve({ outcome }) }))
  })
  return prompt
}

const HOUR = 3_600_000

// A dismissal counts for 168 hours: after 167 the prompt is still hidden, and a minute past 168 it
// is back. The last three paths are excluded or lie below an excluded one, so they show nothing
// even without a dismissal.
test.each([
  ['/lobby', undefined, true],
  ['/lobby', 167 * HOUR, false],
  ['/lobby', 168 * HOUR + 60_000, true],
  ['/game', undefined, false],
  ['/private-room/ABC234', undefined, false],
  ['/signin/phone', undefined, false],
])('at %s, dismissed %s ms ago, the install prompt is shown: %s', (path, dismissedAgo, shows) => {
  if (dismissedAgo) localStorage.setItem('velmora304:install:dismissed', String(Date.now() - dismissedAgo))
  render(at(path, <InstallPrompt player="member" />))
  offerInstall()
  expect(screen.queryByTestId('install-prompt-android') !== null).toBe(shows)
})

// In the last two rows the page belongs to another game than the loaded manifest, so nothing is
// offered.
test.each([
  ['/kestani29/lobby', '/manifest-kestani29.webmanifest', 'Install Kestani 29'],
  ['/zoze/lobby', '/manifest-zoze.webmanifest', 'Install Sarvel'],
  ['/lobby', '/manifest.webmanifest', 'Install Velmora 304'],
  ['/kestani29/lobby', '/manifest.webmanifest', undefined],
  ['/store', '/manifest-kestani29.webmanifest', undefined],
])('%s, opened with the manifest %s, offers: %s', (path, manifest, text) => {
  // The manifest link must exist before rendering, because it is read during the render.
  document.head.innerHTML = `<link rel="manifest" href="${manifest}">`
  window.history.replaceState(null, '', path)
  render(at(path, <InstallPrompt player="member" />))
  offerInstall()
  // The address and head are reset before the assertion, so a failure does not carry them into
  // other tests. The prompt already rendered stays in the document.
  window.history.replaceState(null, '', '/')
  document.head.innerHTML = ''
  expect(screen.queryByTestId('install-prompt-android')?.querySelector('strong')?.textContent).toBe(text)
})

test('after the browser’s install dialog the prompt is hidden for a week', async () => {
  vi.useFakeTimers()
  const kinds: unknown[] = []
  let onTop: Element | null = document.body
  // The visibility check asks which element lies at the centre of the prompt. The body is not
  // inside the prompt, so it counts as covered.
  document.elementFromPoint = () => onTop
  const listener = (event: Event) => event instanceof CustomEvent && kinds.push(event.detail.kind)
  window.addEventListener('velmora304:install', listener)
  render(at('/lobby', <InstallPrompt player="member" />))
  const prompt = offerInstall()
  vi.advanceTimersByTime(2000)
  expect(kinds, 'not visible below a dialog').toEqual([])
  onTop = screen.getByTestId('install-prompt-android')
  // Five checks fit into 2000 ms, but the first successful one stops the timer, so "shown" is sent
  // once.
  vi.advanceTimersByTime(2000)
  // The async act waits for the promises of the install dialog, after which the hook saves the
  // time and hides the prompt.
  await act(async () => fireEvent.click(screen.getByTestId('install-prompt-install')))
  window.removeEventListener('velmora304:install', listener)
  expect(prompt).toHaveBeenCalledOnce()
  expect(kinds).toEqual(['shown', 'prompted', 'accepted'])
  expect(Number(localStorage.getItem('velmora304:install:dismissed'))).toBeGreaterThan(0)
  expect(screen.queryByTestId('install-prompt-android')).toBeNull()
})

// The second agent also contains "Safari", so CriOS has to rule it out. No install event is sent,
// as the iOS instructions depend on the user agent alone.
test.each([
  ['Mozilla/5.0 (iPhone) Version/17.4 Safari/604.1', true],
  ['Mozilla/5.0 (iPhone) CriOS/126.0 Safari/604.1', false],
  ['Mozilla/5.0 (Macintosh) Version/17.4 Safari/605.1', false],
])('%s is shown the instructions for the share menu: %s', (agent, isShown) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  render(at('/lobby', <InstallPrompt player="member" />))
  expect(screen.queryByTestId('install-prompt-ios') !== null).toBe(isShown)
})

// While the identity is unknown nothing is offered, because the text differs for guests and
// members.
test.each([
  ['guest', true, true],
  ['member', true, false],
  ['unknown', false, false],
] as const)(
  'on an iPhone the install prompt for identity %s is shown: %s, with a sign-in link: %s',
  (player, offered, toSignIn) => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone) Version/17.4 Safari/604.1')
    render(at('/lobby', <InstallPrompt player={player} />))
    expect(screen.queryByTestId('install-prompt-ios') !== null).toBe(offered)
    expect(screen.queryByTestId('install-prompt-signin') !== null).toBe(toSignIn)
  },
)
