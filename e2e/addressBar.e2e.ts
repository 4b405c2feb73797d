import { expect, type Page, test } from '@playwright/test'
import { isAt, play } from './playMatch'
import { LAST_HAND, returningPlayer } from './returningPlayer'

/** The most common phone size in landscape mode. Its browser's address bar takes 56 pixels of the height. */
const SCREEN_HEIGHT = 336
test.use({ hasTouch: true, viewport: { width: 800, height: SCREEN_HEIGHT - 56 } })

/**
 * Mobile browsers measure `vh` as if the address bar were hidden. The test browser has no address bar, so the style
 * sheets get fixed heights instead.
 */
async function measureWithoutBar(page: Page) {
  await page.route(/\.css$/, async (route) => {
    const response = await route.fetch()
    const sheet = await response.text()
    const body = sheet.replace(/(?<![\w.#-])(-?[\d.]+)l?vh\b/g, (_, share) => `${(share * SCREEN_HEIGHT) / 100}px`)
    await route.fulfill({ response, body })
  })
}

/** Runs in the page: records all elements that are outside the screen or covered by the tips for new players. */
function watchTable() {
  const shown = new Set<string>()
  const faults = new Set<string>()
  Object.assign(window, { tableSeen: () => ({ shown: [...shown], faults: [...faults] }) })
  const look = (name: string, { top, bottom, height }: DOMRect, spare: number) => {
    if (height === 0) return
    shown.add(name)
    if (top < -1 || bottom > innerHeight + spare) faults.add(`${name} from ${top} to ${bottom}`)
  }
  const boxOf = (id: string) => document.querySelector(`[data-testid="${id}"]`)?.getBoundingClientRect()

  // Checked on every change, because a scorecard disappears as soon as it is pressed.
  new MutationObserver(() => {
    for (const id of ['bid-panel', 'open-closed-modal', 'scorecard', 'player-seat-P1', 'first-match-coach']) {
      const box = boxOf(id)
      if (box) look(id, box, 1)
    }
    const [bids, tip] = [boxOf('bid-panel'), boxOf('first-match-coach')]
    if (bids && tip && bids.right > tip.left && bids.bottom > tip.top) faults.add('a tip covers the bids')
  }).observe(document, { childList: true, subtree: true })

  // Cards are checked only when they are not moving. The lower corners of the outer cards in a fan may be cut off.
  const places = new Map<Element, number>()
  setInterval(() => {
    for (const card of document.querySelectorAll('[data-card-state]')) {
      const box = card.getBoundingClientRect()
      if (places.get(card) === box.top) look('card', box, box.height * 0.1)
      places.set(card, box.top)
    }
  }, 40)
}

test('with a visible address bar, a new player sees the whole table during a hand', async ({ page }) => {
  await measureWithoutBar(page)
  await page.addInitScript(returningPlayer, { clockScale: 0.05, turnSec: 100, begin: LAST_HAND })
  await page.addInitScript(() => localStorage.removeItem('velmora304.firstMatchCoach.v1'))
  await page.addInitScript(watchTable)
  await page.goto('/game')
  await play(page, 'touch', isAt(page, '/match-summary'))
  const { shown, faults } = await page.evaluate(() => Reflect.get(window, 'tableSeen')())
  expect(faults).toEqual([])
  expect(shown).toEqual(
    expect.arrayContaining(['card', 'bid-panel', 'player-seat-P1', 'first-match-coach', 'scorecard']),
  )
})

test('with a visible address bar and the cookie notice, the buttons of the waiting room can be pressed', async ({
  page,
}) => {
  await measureWithoutBar(page)
  await page.addInitScript(returningPlayer, undefined)
  await page.addInitScript(() => localStorage.removeItem('velmora304:consent:v1'))
  await page.goto('/private-table')
  await page.getByTestId('private-table-create-action').click()
  await expect(page.getByTestId('cookie-consent')).toBeVisible()
  for (const name of ['Copy room code', 'Share invite link', 'Accept all'])
    await page.getByRole('button', { name }).click({ trial: true })
  await page.getByTestId('private-room-ready-toggle').click({ trial: true })
})
