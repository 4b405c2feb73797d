import { expect, type Page } from '@playwright/test'
import { hasReached, play } from './playMatch'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { test } from './test'

/**
 * The screen height of the most common phones in landscape mode, including the 56 pixels of the browser's address bar.
 */
const SCREEN_HEIGHT = 336
test.use({ hasTouch: true, viewport: { width: 800, height: SCREEN_HEIGHT - 56 } })

/**
 * Mobile browsers measure `vh` as if the address bar were hidden. The test browser has no address bar, so the style
 * sheets get fixed heights instead.
 */
async function simulateAddressBar(page: Page) {
  await page.route(/\.css$/, async (route) => {
    const response = await route.fetch()
    const sheet = await response.text()
    const body = sheet.replace(/(?<![\w.#-])(-?[\d.]+)l?vh\b/g, (_, share) => `${(share * SCREEN_HEIGHT) / 100}px`)
    await route.fulfill({ response, body })
  })
}

async function openWithCookieNotice(page: Page, path: string) {
  await simulateAddressBar(page)
  await page.addInitScript(returningPlayer, undefined)
  await page.addInitScript(() => localStorage.removeItem('velmora304:consent:v1'))
  await page.goto(path)
}

// A page that is still loading style sheets when its test ends would fail the test.
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }))

/** Runs in the page: records all elements that are outside the screen or covered by the tips for new players. */
function recordCoveredElements() {
  const checkedNames = new Set<string>()
  const layoutErrors = new Set<string>()
  Object.assign(window, { tableSeen: () => ({ checkedNames: [...checkedNames], layoutErrors: [...layoutErrors] }) })
  const check = (name: string, { top, bottom, height }: DOMRect, tolerance: number) => {
    if (height === 0) return
    checkedNames.add(name)
    if (top < -1 || bottom > innerHeight + tolerance) layoutErrors.add(`${name} from ${top} to ${bottom}`)
  }
  const boxOf = (id: string) => document.querySelector(`[data-testid="${id}"]`)?.getBoundingClientRect()

  // Checked on every change, because a scorecard disappears as soon as it is pressed.
  new MutationObserver(() => {
    for (const id of ['bid-panel', 'open-closed-modal', 'scorecard', 'player-seat-P1', 'first-match-coach']) {
      const box = boxOf(id)
      if (box) check(id, box, 1)
    }
    const [bids, tip] = [boxOf('bid-panel'), boxOf('first-match-coach')]
    if (bids && tip && bids.right > tip.left && bids.bottom > tip.top) layoutErrors.add('a tip covers the bids')
  }).observe(document, { childList: true, subtree: true })

  // Cards are checked only when they are not moving. The lower corners of the outer cards in a fan may be cut off. The
  // fan is widest while the player chooses the trump card from eight cards: 13 % of the outer cards' height is then cut
  // off.
  const lastCardTops = new Map<Element, number>()
  setInterval(() => {
    for (const card of document.querySelectorAll('[data-card-state]')) {
      const box = card.getBoundingClientRect()
      if (lastCardTops.get(card) === box.top) check('card', box, box.height * 0.15)
      lastCardTops.set(card, box.top)
    }
  }, 40)
}

test('with a visible address bar, a new player sees the whole table during a hand', async ({ page }) => {
  await simulateAddressBar(page)
  await page.addInitScript(returningPlayer, { clockScale: 0.05, turnSeconds: 100, begin: LAST_HAND_SETTINGS })
  await page.addInitScript(() => localStorage.removeItem('velmora304.firstMatchCoach.v1'))
  await page.addInitScript(recordCoveredElements)
  await page.goto('/game')
  await play(page, 'touch', hasReached(page, '/match-summary'))
  const { checkedNames, layoutErrors } = await page.evaluate(() => Reflect.get(window, 'tableSeen')())
  expect(layoutErrors).toEqual([])
  expect(checkedNames).toEqual(
    expect.arrayContaining(['card', 'bid-panel', 'player-seat-P1', 'first-match-coach', 'scorecard']),
  )
})

test('with a visible address bar and the cookie notice, the buttons of the waiting room can be pressed', async ({
  page,
}) => {
  await openWithCookieNotice(page, '/private-table')
  await page.getByTestId('private-table-create-action').click()
  await expect(page.getByTestId('cookie-consent')).toBeVisible()
  for (const name of ['Copy room code', 'Share invite link', 'Accept all'])
    await page.getByRole('button', { name }).click({ trial: true })
  await page.getByTestId('private-room-ready-toggle').click({ trial: true })
})

test('with a visible address bar and the cookie notice, the schedule of a cup can be read, and a swipe shows the bracket', async ({
  page,
}) => {
  await openWithCookieNotice(page, '/tournaments')
  await page.getByTestId('event-card-grand-opening-view-bracket').click()
  await expect(page.getByTestId('cookie-consent')).toBeVisible()
  for (const phase of await page.locator('.edv-phases li').all()) {
    await phase.scrollIntoViewIfNeeded()
    await expect(phase).toBeInViewport({ ratio: 0.9 })
  }

  const sections = page.locator('.edv-track')
  await expect(sections).toHaveAttribute('data-active-tab', 'schedule')
  const devtools = await page.context().newCDPSession(page)
  const box = (await sections.boundingBox())!
  const y = box.y + box.height / 2
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: number[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map((x) => ({ x, y })) })
  // On a busy machine, the browser sometimes cancels a swipe, which is then repeated.
  await expect(async () => {
    if ((await sections.getAttribute('data-active-tab')) === 'schedule') {
      await touch('touchStart', 600)
      for (const x of [580, 540, 480, 400]) await touch('touchMove', x)
      await touch('touchEnd')
    }
    await expect(sections).toHaveAttribute('data-active-tab', 'bracket', { timeout: 2000 })
  }).toPass()

  // Chromium 149 cancels the swipe if an element that scrolls by itself also allows horizontal panning. It ignores the
  // `touch-action` of the element's parents.
  const touchActions = await sections.evaluate((row) =>
    [...row.querySelectorAll('*')]
      .filter((element) => element.checkVisibility() && getComputedStyle(element).overflowY === 'auto')
      .map((element) => getComputedStyle(element).touchAction),
  )
  expect(touchActions).toEqual(Array(3).fill('pan-y pinch-zoom'))
})

for (const path of ['/signin', '/kestani29/signin'])
  test(`with a visible address bar and the cookie notice, ${path} shows how to create an account`, async ({ page }) => {
    await openWithCookieNotice(page, path)
    await expect(page.getByTestId('cookie-consent')).toBeVisible()
    const link = page.getByRole('button', { name: 'Create an account' })
    await expect(link).toBeInViewport({ ratio: 1 })

    const widthOutside = (selector: string) =>
      page.locator(selector).evaluate((element) => element.scrollWidth - element.clientWidth)
    for (const [width, height] of [
      [568, 320],
      [640, 300],
      [800, SCREEN_HEIGHT - 56],
    ] as const) {
      await page.setViewportSize({ width, height })
      expect(await widthOutside('.signin-card'), `${width} × ${height}`).toBe(0)
    }
    await page.getByTestId('cookie-consent-settings').click()
    expect(await widthOutside('.cookie-settings-words')).toBe(0)
    await page.keyboard.press('Escape')

    await link.click()
    await expect(page.getByRole('button', { name: 'Create Account', exact: true })).toBeInViewport({ ratio: 1 })
  })

for (const { path, width, height } of [
  { path: '/', width: 800, height: SCREEN_HEIGHT - 56 },
  { path: '/kestani29', width: 1280, height: 720 },
])
  test(`with the cookie notice, the last links of the landing page at ${path} can be pressed`, async ({ page }) => {
    await page.setViewportSize({ width, height })
    await openWithCookieNotice(page, path)
    await expect(page.getByTestId('cookie-consent')).toBeVisible()
    await page.getByRole('link', { name: 'Terms' }).click()
    await expect(page).toHaveURL(/\/legal\/terms$/)
  })
