import { expect, test } from '@playwright/test'
import { startServerAt } from './serverAt'

test('page and backend go by the day of an event together', async ({ browser }) => {
  const server = await startServerAt('2026-06-13T12:00Z')
  const context = await browser.newContext({ baseURL: server.address })
  const page = await context.newPage()
  await page.goto('/signin')
  expect(await page.evaluate(() => new Date().toISOString())).toMatch('2026-06-13T12:')

  const account = { email: 'june@example.com', password: 'a good secret' }
  const signedUp = await page.request.post('/backend/auth/v1/signup', { data: account })
  const { access_token: token } = await signedUp.json()
  const entered = await page.request.post('/backend/rest/v1/rpc/tournament_enter_v1', {
    headers: { authorization: `Bearer ${token}` },
    data: { p_event_slug: 'grand-opening', p_phase_key: 'open', p_entry_coins: 2500 },
  })
  expect(await entered.json()).toMatchObject([{ reason_code: 'ENTERED' }])
  await context.close()
  await server.stop()
})
