/*
 * The landing page is tested as visitors meet it: on small phones, before the application has
 * loaded, when its script fails, and as a preview in messengers. Several tests step in between the
 * page and its scripts or requests, so their routes, clocks and listeners must be set up before
 * the first goto. Most tests begin as a returning player, but the first one does not, because it
 * needs the cookie notice on the screen.
 */
import { expect } from '@playwright/test'
import { LINK_PREVIEWS } from '../src/app/linkPreviews'
import { delayAppStart } from './delayAppStart'
import { expectBelowBar } from './expectBelowBar'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

/**
 * Width and height of phones in landscape mode, in CSS pixels.
 */
const PHONES = [
  [740, 360],
  [800, 360],
  [844, 390],
  [915, 412],
  [932, 430],
  [1024, 480],
]

test('a new visitor can start to play without scrolling, on every phone', async ({ page }) => {
  // Only the splash screen is marked as seen, so that it does not cover the page. Everything else
  // stays as for a new visitor.
  await page.addInitScript(() => sessionStorage.setItem('velmora304.bootSplashShown.v1', '1'))
  await page.goto('/?ref=abcd2345')
  const play = page.getByTestId('landing-play-free-hero')
  await expect(play).toBeVisible()
  await expect(page.getByTestId('cookie-consent')).toBeVisible()
  for (const [width, height] of PHONES) {
    await page.setViewportSize({ width, height })
    // True if the button can be pressed without scrolling and nothing covers it, not even the cookie notice.
    const isUncovered = () =>
      play.evaluate((button) => {
        const { left, right, top, bottom } = button.getBoundingClientRect()
        // Two points on the vertical centre line are tested, 2 pixels inside each edge. A button
        // from 300 to 348 is probed at 302 and 346. Outside the viewport elementFromPoint returns
        // null, and contains(null) is false, so a button cut off below fails as well.
        const hit = (y: number) => button.contains(document.elementFromPoint((left + right) / 2, y))
        return window.scrollY === 0 && hit(top + 2) && hit(bottom - 2)
      })
    // The layout may need a moment after the resize, so the check is repeated. The size becomes
    // the message of a failure.
    await expect.poll(isUncovered, `${width} × ${height}`).toBe(true)
  }
  // The code arrives in lower case and is stored in upper case.
  expect(await page.evaluate(() => localStorage.getItem('velmora304.pendingReferralCode.v1'))).toBe('ABCD2345')
  await play.click()
  await expect(page, 'the code is not lost if the page is opened in another browser').toHaveURL('/signin?ref=ABCD2345')
  await expect(page.locator('.is-landing')).toHaveCount(0)
})

test('the page is visible before the application has loaded, and buttons pressed early take effect later', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer, undefined)
  const loadApplication = await delayAppStart(page)
  // With 'commit', goto returns once the response begins to arrive. Waiting for the load event
  // could take until the delayed script is released.
  await page.goto('/?ref=abcd2345', { waitUntil: 'commit' })
  await page.getByRole('link', { name: 'Play Free Now' }).click()
  // count() does not wait, so it shows that the application had not yet drawn its page when the
  // link was clicked.
  expect(await page.getByTestId('landing-page').count()).toBe(0)
  loadApplication()
  await expect(page).toHaveURL('/signin?ref=ABCD2345')
  expect(await page.evaluate(() => localStorage.getItem('velmora304.pendingReferralCode.v1'))).toBe('ABCD2345')
})

test('a visitor is told if the application does not load, and it starts as soon as the download succeeds', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer, undefined)
  await page.route(/start-[^/]*\.js$/, (route) => route.abort())
  // The clock is installed before the page loads, so that the page's own timers run on it and 15
  // seconds can pass at once.
  await page.clock.install()
  await page.goto('/')
  const retryButton = page.getByRole('button', { name: 'Try again' })
  await expect(retryButton).toBeHidden()
  await page.clock.fastForward(15_000)
  await expect(retryButton).toBeVisible()
  // Nobody presses 'Try again' after this. The page has to repeat the download by itself.
  await page.unroute(/start-[^/]*\.js$/)
  await expect(page.getByTestId('landing-page')).toBeVisible()
  await expect(retryButton).toBeHidden()
})

test('the menu prevents scrolling, leads to a section, and closes on Escape', async ({ page }) => {
  await page.addInitScript(returningPlayer, undefined)
  await page.goto('/')
  const menu = page.getByTestId('landing-nav-hamburger')
  await menu.click()
  await expect(page.getByTestId('landing-nav-drawer')).toBeVisible()
  await page.mouse.wheel(0, 900)
  await page.keyboard.press('Escape')
  await expect(page.getByTestId('landing-nav-drawer')).toHaveCount(0)
  // The wheel was turned while the menu was open, so position 0 shows that the page stayed still.
  // The empty overflow shows that scrolling is possible again.
  expect(await page.evaluate(() => [window.scrollY, document.body.style.overflow])).toEqual([0, ''])

  await menu.click()
  await page.getByTestId('landing-nav-drawer-how').click()
  await expectBelowBar(page.locator('#scene-how'))
  await expect(page.getByTestId('landing-rail-dot-how')).toHaveAttribute('aria-current', 'true')
})

test('the scroll position is restored when a visitor returns to the page', async ({ page }) => {
  await page.addInitScript(returningPlayer, undefined)
  await page.setViewportSize({ width: 844, height: 390 })
  await page.goto('/')
  const rules = page.getByTestId('landing-footer-rules')
  // The click scrolls down to the footer first, so the link is in view after Back only if that
  // position is restored.
  await rules.click()
  await expect(page).toHaveURL('/rules')
  await page.goBack()
  await expect(rules).toBeInViewport()
})

test('a link to a missing download shows a message', async ({ page }) => {
  await page.addInitScript(returningPlayer, undefined)
  await page.goto('/')
  await page.getByTestId('getapp-android').click()
  await expect(page.getByTestId('missing-file-page')).toBeVisible()
})

test('a phone loads small versions of the pictures, and only when they are about to become visible', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer, undefined)
  const pictures: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('/landing-screens/')) pictures.push(request.url())
  })
  // At a height of 280 the slideshow starts below the visible area. Waiting for 'networkidle'
  // gives early picture requests time to be recorded, so the empty list means something.
  await page.setViewportSize({ width: 800, height: 280 })
  await page.goto('/', { waitUntil: 'networkidle' })
  expect(pictures).toEqual([])
  await page.getByTestId('hero-slideshow-frame').scrollIntoViewIfNeeded()
  await expect.poll(() => pictures.length).toBeGreaterThan(0)
  expect(pictures.length).toBeLessThan(4)
  // every() is also true for an empty list, which the poll above rules out.
  expect(pictures.every((url) => url.includes('.webp'))).toBe(true)
})

test('every shared link has a preview of its own, with a picture that all messengers show', async ({ request }) => {
  const maxPictureBytes = 300_000
  for (const { path, title, picture } of LINK_PREVIEWS) {
    // '/r' needs a code after it to be a shared link, so a sample code is added.
    const page = await (await request.get(path === '/r' ? '/r/ABC123' : path)).text()
    expect(page, path).toContain(`<title>${title}</title>`)
    // Without a picture tag the result is '', which fails the next check.
    const pictureUrl = /og:image" content="(https?:[^"]+)"/.exec(page)?.[1] ?? ''
    expect(pictureUrl).toContain(`/${picture}.jpg`)
    // The preview holds an absolute URL. Only its path is used, so the picture comes from the
    // server under test, whichever host the tag names.
    const response = await request.get(new URL(pictureUrl).pathname)
    expect(response.headers()['content-type']).toBe('image/jpeg')
    expect((await response.body()).length).toBeLessThan(maxPictureBytes)
  }
})
