import type { Locator, Page } from '@playwright/test'

export function collectErrors(page: Page) {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error)))
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  return errors
}

type Press = (control: Locator, timeout: number) => Promise<void>

const PRESS_BY_INPUT = {
  mouse: (control, timeout) => control.click({ timeout }),
  touch: (control, timeout) => control.tap({ timeout }),
  keyboard: (control, timeout) => control.press('Enter', { timeout }),
} satisfies Record<string, Press>

/**
 * Presses one available button or card after the other until `isDone` returns true. Returns the number of cards played.
 */
export async function play(page: Page, input: keyof typeof PRESS_BY_INPUT, isDone: (cards: number) => boolean) {
  const press = PRESS_BY_INPUT[input]
  const at = (testId: string) => page.getByTestId(testId)
  const enabled = (testId: string) => page.locator(`[data-testid^="${testId}"]:enabled`).first()
  const cards = (state: string) => {
    const card = `[data-card-state="${state}"]`
    return page.locator(input === 'keyboard' ? card : `${card} [data-testid^="hand-hit-"]`).first()
  }
  const offers = () => [
    at('scorecard-skip'),
    at('tcp-closed'),
    enabled('confirm-bid'),
    cards('pending'),
    enabled('pass-bid'),
    enabled('bid-btn-'),
    cards('playable'),
  ]
  let playedCount = 0
  while (!isDone(playedCount)) {
    const open = offers()
    const areVisible = await Promise.all(open.map((offer) => offer.isVisible()))
    const next = areVisible.indexOf(true)
    if (next < 0) {
      await page.waitForTimeout(20)
      continue
    }
    const isCard = next === open.length - 1
    // A click can fail because the table has changed; the loop then looks for another button. Cards get a long timeout,
    // because a card that is played just after the timeout would not be counted.
    const isPressed = await press(open[next], isCard ? 8000 : 1000).then(
      () => true,
      () => false,
    )
    if (isPressed && isCard) playedCount++
  }
  return playedCount
}

/** Returns a condition for `play` that is true once the page has the given path. */
export const hasReached = (page: Page, path: string) => () => new URL(page.url()).pathname === path
