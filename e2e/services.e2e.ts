/*
 * Checks which requests the page makes besides those of the game: none to other hosts, one that
 * reports the start-up time, and the installation of the push worker. Listeners are set up before
 * the page opens, because they would miss earlier traffic.
 */
import { expect, type Request } from '@playwright/test'
import { test } from './test'

test('the page sends requests to its own origin only, with or without consent to cookies', async ({
  page,
  baseURL,
}) => {
  const otherTab: string[] = []
  const recordRequest = (url: string) => {
    const { protocol, host } = new URL(url)
    // `host` includes the port, so another port of the same machine counts as a different origin.
    // Addresses such as `data:` and `blob:` are skipped, as they cause no traffic.
    if (/^(http|ws)/.test(protocol) && host !== new URL(baseURL ?? '').host) otherTab.push(url)
  }
  page.on('request', (request) => recordRequest(request.url()))
  page.on('websocket', (socket) => recordRequest(socket.url()))
  await page.goto('/')
  await page.getByTestId('cookie-consent-accept').click()
  await expect(page.getByTestId('cookie-consent')).toHaveCount(0)
  // The first load ran without consent; this one starts with consent already given.
  await page.reload()
  await page.waitForLoadState('networkidle')
  expect(otherTab).toEqual([])
})

const qualityRow = (request: Request) => request.postDataJSON()[0]
const isQualityReport = (request: Request) => request.url().includes('/client_quality_events')

test('the start-up time is reported to the backend', async ({ page }) => {
  const stored = page.waitForResponse((response) => isQualityReport(response.request()))
  await page.goto('/')
  const answer = await stored
  expect(answer.status(), await answer.text().catch(() => '')).toBe(201)
  const row = qualityRow(answer.request())
  expect(row).toMatchObject({ event_kind: 'cold_start', platform: 'web', url_path: '/' })
  expect(row.latency_ms).toBeGreaterThan(0)
})

test('the start-up time of very short visits is reported when the page closes', async ({ page }) => {
  const reportResponse = page.waitForResponse((response) => isQualityReport(response.request()))
  await page.goto('/')
  // Repeated, because the page learns its start-up time a moment after it has appeared.
  const openedAt = await page.evaluate(() => {
    setInterval(() => window.dispatchEvent(new Event('pagehide')), 100)
    return performance.timeOrigin
  })
  const answer = await reportResponse
  expect(answer.status()).toBe(201)
  const { event_kind, latency_ms } = qualityRow(answer.request())
  expect(event_kind).toBe('cold_start')
  // Both times count from the same epoch. A page opened at 10,000 with a start-up time of 800 that
  // reports at 11,100 gives a delay of 300 ms.
  const delayMs = answer.request().timing().startTime - openedAt - latency_ms
  expect(delayMs, 'not the regular report, which follows after 5 seconds').toBeLessThan(5000)
})

test('the push worker can be installed for the whole site', async ({ page }) => {
  await page.goto('/')
  const scope = await page.evaluate(async () => {
    await navigator.serviceWorker.register('/push-worker.js')
    // `ready` waits for an active worker whose scope covers the current page, so it does not
    // settle for one with a narrower scope.
    const { scope, active } = await navigator.serviceWorker.ready
    return active && new URL(scope).pathname
  })
  expect(scope).toBe('/')
})
