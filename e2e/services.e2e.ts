import { expect, type Request } from '@playwright/test'
import { test } from './test'

test('the page sends requests to its own origin only, with or without consent to cookies', async ({
  page,
  baseURL,
}) => {
  const otherTab: string[] = []
  const recordRequest = (url: string) => {
    const { protocol, host } = new URL(url)
    if (/^(http|ws)/.test(protocol) && host !== new URL(baseURL ?? '').host) otherTab.push(url)
  }
  page.on('request', (request) => recordRequest(request.url()))
  page.on('websocket', (socket) => recordRequest(socket.url()))
  await page.goto('/')
  await page.getByTestId('cookie-consent-accept').click()
  await expect(page.getByTestId('cookie-consent')).toHaveCount(0)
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
  await page.goto('/')
  await expect(page.locator('#root > *').first()).toBeAttached()
  const reportResponse = page.waitForResponse((response) => isQualityReport(response.request()))
  const closedAt = await page.evaluate(() => {
    window.dispatchEvent(new Event('pagehide'))
    return Date.now()
  })
  const answer = await reportResponse
  expect(answer.status()).toBe(201)
  expect(answer.request().timing().startTime - closedAt, 'not the regular report, which follows later').toBeLessThan(
    2000,
  )
  expect(qualityRow(answer.request()).event_kind).toBe('cold_start')
})

test('the push worker can be installed for the whole site', async ({ page }) => {
  await page.goto('/')
  const scope = await page.evaluate(async () => {
    await navigator.serviceWorker.register('/push-worker.js')
    const { scope, active } = await navigator.serviceWorker.ready
    return active && new URL(scope).pathname
  })
  expect(scope).toBe('/')
})
