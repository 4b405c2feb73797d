import { expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { startServerAtTime } from './separateServer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

test('on the day of an event, a player pays for one entry and sees live updates of the bracket', async ({
  browser,
}) => {
  const server = await startServerAtTime('2026-06-13T12:00Z')
  const context = await browser.newContext({ baseURL: server.url, viewport: { width: 844, height: 390 } })
  const page = await context.newPage()
  await page.addInitScript(returningPlayer)
  await signIn(page, (await newAccount(page, 'june')).email)

  await page.goto('/tournaments')
  await page.getByTestId('event-card-grand-opening-view-bracket').click()
  await expect(page.getByTestId('event-detail-status')).toHaveText('Open Round · Live')
  const coins = page.getByTestId('tournaments-coin-hud-value')
  await expect(coins).toHaveText('3,000')
  const enter = page.getByTestId('event-detail-enter')
  const otherTab = await context.newPage()
  await otherTab.goto('/tournaments?event=grand-opening')
  await expect(otherTab.getByTestId('event-detail-enter')).toContainText('Enter Open Round')
  await enter.click()
  await page.getByTestId('entry-confirm-submit').dblclick()
  await expect(page.getByTestId('tournaments-entry-toast')).toHaveText("You're in. Good luck!")
  await expect(coins).toHaveText('500')
  await expect(enter).toHaveText("You're in. Good luck!")
  await enter.click()
  await expect(page.getByTestId('entry-confirm-notice')).toHaveText("You're already entered for this phase.")
  await page.getByTestId('entry-confirm-cancel').click()
  await expect(otherTab.getByTestId('event-detail-enter')).toHaveText("You're in. Good luck!")
  await otherTab.close()

  const phase = { event_slug: 'grand-opening', phase_key: 'cup' }
  const write = async (method: 'POST' | 'PATCH', table: string, data: object) => {
    const headers = { authorization: `Bearer ${server.serviceKey}` }
    const response = await page.request.fetch(`/backend/rest/v1/${table}`, { method, headers, data })
    expect(response.ok(), await response.text()).toBe(true)
  }
  await page.getByTestId('event-detail-phone-tab-bracket').click()
  await expect(page.getByTestId('lbp-status-pill')).toHaveText('not yet seeded')
  await write('POST', 'tournament_event_brackets', { ...phase, participant_count: 16, total_rounds: 1, status: 'live' })
  const matches = [0, 1, 2, 3, 4, 5, 6, 7].map((index) => ({
    ...phase,
    match_index: index,
    round_index: 0,
    status: 'live',
  }))
  await write('POST', 'tournament_event_matches', matches)
  await page.getByRole('button', { name: 'Show all matches' }).click()
  const match = page.locator('.lbp-match').first()
  await expect(match).toContainText('live')
  // The matches do not fit on the screen. The dialog opens at its top, and its button stays visible below.
  const close = page.getByRole('dialog', { name: 'Matches' }).getByRole('button', { name: 'Close' })
  await expect(page.getByRole('heading', { name: 'Live Cup Bracket' })).toBeInViewport({ ratio: 1 })
  await expect(close).toBeFocused()
  await page.locator('.lbp-match').last().scrollIntoViewIfNeeded()
  await expect(close).toBeInViewport({ ratio: 1 })
  await write('PATCH', 'tournament_event_matches?event_slug=eq.grand-opening', {
    status: 'completed',
    winner_pair: 'p2',
    score_data: { p1Points: 4, p2Points: 11 },
  })
  await expect(match).toHaveText('— / —4★ — / —11completed')

  // On a large phone, the bracket of a cancelled tournament stays closed, and a swipe leads to the next section.
  await close.click()
  await page.setViewportSize({ width: 956, height: 440 })
  await write('PATCH', 'wallets?coins=eq.500', { coins: 3000 })
  await write('PATCH', 'tournament_entries?event_slug=eq.grand-opening', { refunded_at: '2026-06-13T13:00Z' })
  await write('PATCH', 'tournament_event_brackets?event_slug=eq.grand-opening', { status: 'cancelled' })
  await expect(page.getByTestId('event-detail-status')).toHaveText('Cancelled')
  await expect(page.getByTestId('event-detail-cta-foot')).toContainText('your 2,500 coins came back')
  await expect(coins).toHaveText('3,000')
  await expect(match).toBeHidden()
  await page.mouse.move(700, 260)
  await page.mouse.down()
  await page.mouse.move(300, 260, { steps: 4 })
  await page.mouse.up()
  await expect(page.getByTestId('event-detail-phone-tab-rewards')).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByTestId('event-detail-prize-pool-title')).toBeInViewport()
  await context.close()
  await server.stop()
})
