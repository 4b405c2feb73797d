import { expect, type Page, test } from '@playwright/test'
import { isAt, play } from './playMatch'
import { LAST_HAND, returningPlayer } from './returningPlayer'

/** The most common phone held sideways, and what its browser's address bar leaves of that. */
const SCREEN_HEIGHT = 336
test.use({ hasTouch: true, viewport: { width: 800, height: SCREEN_HEIGHT - 56 } })

/** Browsers of phones measure `vh` as if the bar were gone. Here there is none, so the style sheets are told the height. */
async function measureWithoutBar(page: Page) {
  await page.route(/\.css$/, async (route) => {
    const response = await route.fetch()
    const sheet = await response.text()
    const body = sheet.replace(/(?<![\w.#-])(-?[\d.]+)l?vh\b/g, (_, share) => `${(share * SCREEN_HEIGHT) / 100}px`)
    await route.fulfill({ response, body })
  })
}

/** Runs in the page: notes what has come to rest outside the screen, or beneath the tips for newcomers. */
function watchTable() {
  const shown = new Set<string>()
  const faults = new Set<string>()
  Object.assign(window, { tableSeen: () => ({ shown: [...shown], faults: [...faults] }) })
  const places = new Map<Element, string>()
  const watched = ['bid-panel', 'open-closed-modal', 'scorecard', 'player-seat-P1', 'first-match-coach']
  const selector = ['[data-card-state]', ...watched.map((id) => `[data-testid="${id}"]`)].join()
  setInterval(() => {
    const tip = document.querySelector('[data-testid="first-match-coach"]')?.getBoundingClientRect()
    for (const element of document.querySelectorAll<HTMLElement>(selector)) {
      const { top, bottom, left, right, height } = element.getBoundingClientRect()
      const place = [top, bottom, left].map(Math.round).join()
      const isResting = places.get(element) === place
      places.set(element, place)
      if (!isResting || height === 0) continue
      const isCard = element.dataset.cardState !== undefined
      const name = isCard ? 'card' : String(element.dataset.testid)
      shown.add(name)
      // The outer cards of a fan end with a corner below the edge.
      const spare = isCard ? height * 0.1 : 1
      if (top < -1 || bottom > innerHeight + spare) faults.add(`${name} from ${top} to ${bottom}`)
      if (name === 'bid-panel' && tip && right > tip.left && bottom > tip.top) faults.add('a tip covers the bids')
    }
  }, 40)
}

test('beside the address bar of a phone a newcomer plays a hand in full sight', async ({ page }) => {
  await measureWithoutBar(page)
  await page.addInitScript(returningPlayer, { clockScale: 0.1, turnSec: 100, begin: LAST_HAND })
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

test('beside an address bar and the question about cookies, friends are invited and the host gets ready', async ({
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
