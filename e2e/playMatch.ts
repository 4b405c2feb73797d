import type { Locator, Page } from '@playwright/test'

export function listenForComplaints(page: Page) {
  const complaints: string[] = []
  page.on('pageerror', (error) => complaints.push(String(error)))
  page.on('console', (message) => message.type() === 'error' && complaints.push(message.text()))
  return complaints
}

type Press = (control: Locator) => Promise<void>

const PRESSES = {
  mouse: (control) => control.click({ timeout: 1000 }),
  touch: (control) => control.tap({ timeout: 1000 }),
  keyboard: (control) => control.press('Enter', { timeout: 1000 }),
} satisfies Record<string, Press>

/** Presses what the table offers, one thing after the other, until `isDone`. Answers how many cards were played. */
export async function play(page: Page, input: keyof typeof PRESSES, isDone: (cards: number) => boolean) {
  const press = PRESSES[input]
  const at = (testId: string) => page.getByTestId(testId)
  const enabled = (testId: string) => page.locator(`[data-testid^="${testId}"]:enabled`).first()
  const cards = (state: string) => {
    const card = `[data-card-state="${state}"]`
    return page.locator(input === 'keyboard' ? card : `${card} + [data-testid^="hand-hit-"]`).first()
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
  let played = 0
  while (!isDone(played)) {
    const open = offers()
    const shown = await Promise.all(open.map((offer) => offer.isVisible()))
    const next = shown.indexOf(true)
    if (next < 0) {
      await page.waitForTimeout(20)
      continue
    }
    // The table may have moved on meanwhile; then there is something else to press.
    const isPressed = await press(open[next]).then(
      () => true,
      () => false,
    )
    if (isPressed && next === open.length - 1) played++
  }
  return played
}

/** For `play`: until the match has led there. */
export const isAt = (page: Page, path: string) => () => new URL(page.url()).pathname === path
