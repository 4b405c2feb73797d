/*
 * These tests check that keyboard focus and zoom still work when the player moves between pages.
 * The first two press buttons with Enter and then look for the focused element, since that is
 * where a screen reader goes on. The last one sends raw touch events through the Chrome DevTools
 * Protocol, which can hold two fingers down at once.
 */
import { expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

test('a page that opens has its own title, and screen readers continue at its heading', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/lobby')
  await expect(page).toHaveTitle('Lobby — Velmora 304')
  await expect(page.locator('body'), 'the first page leaves the focus alone').toBeFocused()
  await page.getByTestId('lobby-topbar-coins-pill').press('Enter')
  await expect(page).toHaveTitle('Store — Velmora 304')
  const heading = page.getByRole('heading', { level: 1 })
  await expect(heading).toBeFocused()
  await expect(heading, 'the heading is no control, so it has no focus ring').toHaveCSS('outline-style', 'none')
  await page.goBack()
  await expect(page).toHaveTitle('Lobby — Velmora 304')
  await expect(page.getByRole('heading', { level: 1, name: 'Choose Your Table' })).toBeFocused()

  await page.goto('/rules')
  await page.getByRole('button', { name: 'How to Play' }).press('Enter')
  await expect(page.getByRole('heading', { level: 1, name: 'How to Play' }), 'a part of a page').toBeFocused()
})

test('the focus returns to a button that was disabled, or moves to what has replaced it', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/signin')
  await page.getByTestId('email-input').fill('nobody@example.com')
  await page.getByTestId('password-input').fill('not my password')
  const signIn = page.getByTestId('email-submit')
  await signIn.press('Enter')
  await expect(page.getByText('Email or password is incorrect')).toBeVisible()
  // The press gave the button the focus, so this fails if the focus is lost while the request is
  // running.
  await expect(signIn).toBeFocused()

  await page.getByRole('button', { name: 'Forgot password?' }).press('Enter')
  // The form itself is expected to have the focus, not a field in it, so it is found by the button
  // it contains.
  const resetForm = page.locator('form', { has: page.getByRole('button', { name: 'Send reset link' }) })
  await expect(resetForm).toBeFocused()
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 844, height: 390 }, hasTouch: true, isMobile: true })

  test('pages and the hand of cards can be enlarged with two fingers', async ({ page }) => {
    const browser = await page.context().newCDPSession(page)
    // The fingers share one height, so a list of x positions is enough. The index becomes the id,
    // which lets the browser follow the same finger from event to event. No positions means that
    // no finger is left.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: number[]) =>
      browser.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map((x, id) => ({ id, x, y: 330 })) })
    await page.addInitScript(returningPlayer)
    for (const [url, element] of [
      ['/rules', page.getByTestId('pps-title')],
      ['/game', page.locator('[data-card-state]').first()],
    ] as const) {
      await page.goto(url)
      await expect(element).toBeVisible()
      await touch('touchStart', 400)
      await touch('touchStart', 400, 440)
      // The distance runs from 0 to 90, so the fingers end at 310 and 490 + 40 = 530: the gap
      // grows from 40 to 220 pixels.
      for (let distance = 0; distance < 100; distance += 10) await touch('touchMove', 400 - distance, 440 + distance)
      await touch('touchEnd')
      await expect.poll(() => page.evaluate(() => window.visualViewport?.scale), url).toBeGreaterThan(1.5)
    }
  })
})
