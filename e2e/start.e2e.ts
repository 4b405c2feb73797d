/*
 * Checks how the application starts and recovers when parts of it are missing, late or outdated.
 * Apart from the plain loading checks, the tests intercept requests with `page.route`, and a flag
 * that the handler reads at each request decides whether it is answered, refused or left waiting.
 * Changing the flag is therefore enough to end the disturbance. Where a time limit matters, the
 * page's clock is installed before the first navigation, so that the test can move it forward
 * without waiting.
 */
import { expect, type Route } from '@playwright/test'
import { pageGroups } from './pageGroups'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

for (const { name, addresses } of pageGroups()) {
  test(`every page loads without errors in the browser’s console, ${name}`, async ({ page }) => {
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(`${page.url()} ${error}`))
    page.on('console', (message) => {
      // The last page of the phone app's sign-in tries to open the app, which is not installed here.
      if (message.type() !== 'error' || message.text().startsWith('Not allowed to launch')) return
      errors.push(`${page.url()} ${message.text()}`)
    })
    await page.addInitScript(returningPlayer)
    for (const url of addresses) {
      // The last page of the phone app's sign-in may still be trying to open the app, which cancels this navigation.
      await page.goto(url).catch(() => page.goto(url))
      // This comes first because the two counts of zero below would also hold on a page that has
      // rendered nothing yet.
      await expect(page.locator('#root > *').first(), url).toBeAttached()
      await expect(page.getByTestId('page-loading'), url).toHaveCount(0)
      await expect(page.getByTestId('page-load-failed').or(page.getByTestId('page-broken')), url).toHaveCount(0)
    }
    // Errors are compared after the loop, so one run reports those of all addresses in the group,
    // each with its URL.
    expect(errors).toEqual([])
  })
}

test('a missing file returns 404, and a route of the application returns the HTML page', async ({ request }) => {
  for (const path of ['/audio/none.mp3', '/icons/none.png', '/none.json'])
    expect((await request.get(path)).status(), path).toBe(404)
  expect((await request.get('/lobby')).headers()['content-type']).toContain('text/html')
})

test('while the server restarts, an open lobby stays, and a page that was opened in the meantime appears by itself', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/lobby')
  await expect(page.getByTestId('lobby-premium-dock')).toBeVisible()
  let pageLoads = 0
  // The listener is added after the lobby has loaded, so the count stays at 0 unless the page is
  // loaded anew.
  page.on('request', (request) => {
    if (request.isNavigationRequest()) pageLoads++
  })
  let isRestarting = true
  await page.route('**/*', (route) => (isRestarting ? route.fulfill({ status: 502 }) : route.continue()))
  await page.getByTestId('lobby-mode-tournaments').click()
  // Both presses happen while all requests still get a 502, so the failure stays. After the flag
  // changes nothing is pressed, and the page has to try again by itself.
  for (let presses = 0; presses < 2; presses++) await page.getByTestId('page-retry').click()
  await expect(page.getByTestId('page-load-failed')).toBeVisible()
  isRestarting = false
  await expect(page.getByTestId('tournaments-page')).toBeVisible()
  expect(pageLoads).toBe(0)
})

test('the application waits for a style sheet that fails to load, and later ones cannot hide it', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  // With this setting, a script reads all style sheets before the application starts.
  await page.addInitScript(() => localStorage.setItem('velmora304.motion.v1', '{"reduced":true}'))
  await page.clock.install()
  const requests: Route[] = []
  let isSlow = true
  // The first request fails. The second gets no answer from this handler while `isSlow` is true,
  // and waits in `requests[1]` until the test continues it.
  await page.route('**/assets/start-*.css', (route) => {
    requests.push(route)
    if (requests.length === 1) return route.abort()
    if (!isSlow) return route.continue()
  })
  // The load event would wait for the held style sheet, so `goto` returns as soon as the response
  // begins.
  await page.goto('/lobby', { waitUntil: 'commit' })
  await expect.poll(() => requests.length).toBe(2)
  await page.waitForTimeout(1000)
  await expect(page.locator('#root > *')).toHaveCount(0)
  isSlow = false
  await requests[1].continue()
  const dock = page.getByTestId('lobby-premium-dock')
  await expect(dock).toBeVisible()
  // From now on, style sheets that the lobby preloads for other pages never arrive.
  const laterStyles = page.waitForRequest('**/*.css')
  // Playwright asks the handler added last first, and one that does nothing leaves the request
  // open. This one therefore also covers the `start-*.css` files from now on.
  await page.route('**/*.css', () => {})
  await laterStyles
  await page.clock.fastForward(16_000)
  await expect(dock).toBeVisible()
  await expect(page.getByText('taking long to arrive')).toBeHidden()
})

test('a lobby whose script never arrives can be loaded again', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.clock.install()
  let isLost = true
  // Returning nothing leaves the script's request pending, so the import neither succeeds nor
  // fails, and no error could tell the page that something is wrong.
  await page.route('**/assets/LobbyPage-*.js', (route) => (isLost ? undefined : route.continue()))
  await page.goto('/lobby', { waitUntil: 'commit' })
  await expect(page.locator('.first-screen')).toBeVisible()
  await expect(page.getByTestId('page-loading')).toBeAttached()
  isLost = false
  await page.clock.fastForward(16_000)
  await page.getByTestId('slow-loading').getByRole('button').click()
  await expect(page.getByTestId('lobby-topbar-avatar')).toBeVisible()
})

test('a page that was open during a release continues with the new version', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/signin')
  let isOld = true
  // After a release, the scripts of the old version no longer exist.
  await page.route('**/assets/*.js', (route) => (isOld ? route.fulfill({ status: 404 }) : route.continue()))
  // Added after `/signin` has opened, so that navigation does not count. Scripts are missing until
  // the page itself navigates again, which it has to do for the lobby to appear.
  page.on('request', (request) => {
    if (request.isNavigationRequest()) isOld = false
  })
  await page.getByTestId('play-as-guest').click()
  await expect(page.getByTestId('lobby-premium-dock')).toBeVisible()
})
