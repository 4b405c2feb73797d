import { expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

test.use({ viewport: { width: 667, height: 375 }, hasTouch: true })

test('the tutorial can be completed on the smallest phone, and stores nothing but its progress', async ({ page }) => {
  await page.clock.install()
  await page.addInitScript(returningPlayer)
  await page.goto('/learn-304')
  await expect(page.getByTestId('learn-304-start')).toBeVisible()
  const before = await page.evaluate(() => Object.keys(localStorage))
  await page.getByTestId('learn-304-start').tap()

  const stage = page.getByTestId('l304-engine-stage')
  await expect(stage).toHaveAttribute('data-frame-id', 'welcome')
  // Some steps end by themselves. If their time also passed between two commands, a slow machine would miss a step.
  await page.clock.pauseAt(Date.now() + 1000)
  const cutTexts: (string | null)[] = []
  for (let index = 0; index < 37; index++) {
    const isTextCut = await page
      .locator('.l304-coach-words')
      .evaluate((words) => words.scrollHeight > words.clientHeight + 1)
    if (isTextCut) cutTexts.push(await stage.getAttribute('data-frame-id'))
    // Fails if the element that the tutorial points at is covered and cannot be tapped.
    const next = page.getByTestId('l304v2-coach-continue')
    const banner = page.getByTestId('l304v2-coach-auto-banner')
    const ring = page.getByTestId('l304v2-highlight-ring')
    if (await next.isVisible()) await next.tap()
    else if ((await banner.getAttribute('data-banner-kind')) === 'auto') await page.clock.fastForward(2500)
    else {
      // The element inside the highlight has to react to a tap in its centre.
      await page.clock.runFor(1000)
      const { x = 0, y = 0, width = 0, height = 0 } = (await ring.boundingBox()) ?? {}
      await page.touchscreen.tap(x + width / 2, y + height / 2)
    }
    await expect(stage).toHaveAttribute('data-frame-index', String(index + 1))
  }
  await expect(page.getByTestId('l304v2-coach-finish')).toBeFocused()
  expect(cutTexts, 'every text is visible without scrolling').toEqual([])

  const after = await page.evaluate(() => Object.keys(localStorage))
  expect(after.filter((key) => !before.includes(key))).toEqual(['velmora304.learn304TutorialProgress.v1'])

  await page.getByTestId('l304v2-coach-finish').tap()
  await expect(page).toHaveURL(/\/game$/)
  await page.goBack()
  await expect(page, 'a finished tutorial does not begin again').toHaveURL(/\/learn-304$/)
})
