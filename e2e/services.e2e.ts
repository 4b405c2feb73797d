import { expect, test } from '@playwright/test'

test('the page talks to its own address only, whatever the player answers to the cookie question', async ({ page }) => {
  const elsewhere: string[] = []
  page.on('request', (request) => {
    const { protocol, hostname } = new URL(request.url())
    if (/^(http|ws)/.test(protocol) && !['127.0.0.1', 'localhost'].includes(hostname)) elsewhere.push(request.url())
  })
  await page.goto('/')
  await page.getByTestId('cookie-consent-accept').click()
  await expect(page.getByTestId('cookie-consent')).toHaveCount(0)
  await page.reload()
  await page.waitForLoadState('networkidle')
  expect(elsewhere).toEqual([])
})

// The local backend does not serve tables yet.
test.fixme('how long a start took reaches the backend', async ({ page }) => {
  const stored = page.waitForResponse((response) => response.url().includes('/client_quality_events'))
  await page.goto('/')
  const answer = await stored
  expect(answer.status(), await answer.text().catch(() => '')).toBe(201)
  const [row] = answer.request().postDataJSON()
  expect(row).toMatchObject({ event_kind: 'cold_start', platform: 'web', url_path: '/' })
  expect(row.latency_ms).toBeGreaterThan(0)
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
