import { expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

test.use({ viewport: { width: 844, height: 390 }, hasTouch: true })

test('a tap on the hand selects the card that is visible at this point', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/preview/playtable')
  const table = page.getByTestId('ptp-ref-PLAYING')
  const cards = table.locator('[data-card-state]')

  const reachableCards = async () => {
    // The page shows seventeen tables. While they are still rendering, the hand can move out of view.
    await table.getByTestId('hand-fan').scrollIntoViewIfNeeded()
    return cards.evaluateAll((all) =>
      all.map((card) => {
        const rank = card.querySelector('svg')?.getScreenCTM()
        if (!rank) return 'not drawn'
        // The corner with rank and suit, in the card's own coordinates of 700 by 980.
        const corner = new DOMPoint(80, 130).matrixTransform(rank)
        const reachedCard = document.elementFromPoint(corner.x, corner.y)?.closest('[data-card-id]')
        return reachedCard?.contains(card) ? 'itself' : 'another'
      }),
    )
  }
  await expect.poll(reachableCards).toEqual(Array(5).fill('itself'))
  // None of the tables on the page has taken the keyboard focus.
  await page.keyboard.press('Tab')
  await expect(page.getByTestId('ptp-back-lobby')).toBeFocused()
})
