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

/** Returns selectors for all buttons and cards that the player may have to press. The first visible one is pressed. */
function pressableControls(input: keyof typeof PRESS_BY_INPUT): string[] {
  const cards = (state: string) =>
    `[data-card-state="${state}"]${input === 'keyboard' ? '' : ' [data-testid^="hand-hit-"]'}`
  return [
    '[data-testid="scorecard-skip"]',
    '[data-testid="tcp-closed"]',
    '[data-testid^="confirm-bid"]:enabled',
    cards('pending'),
    '[data-testid^="pass-bid"]:enabled',
    '[data-testid^="bid-btn-"]:enabled',
    cards('playable'),
  ]
}

/**
 * Waits until one of the selectors matches a visible element, and returns its index. Returns -1 if the player has left
 * the page instead. The search runs inside the page, because many small requests from the test would take as much
 * processor time as the match.
 */
export async function findVisible(page: Page, selectors: readonly string[]): Promise<number> {
  const result = await page.waitForFunction(
    ({ path, selectors }) => {
      const index = selectors.findIndex((selector) => {
        const element = document.querySelector(selector)
        return element?.checkVisibility({ visibilityProperty: true }) && element.getBoundingClientRect().width > 0
      })
      return index >= 0 || location.pathname !== path ? { index } : null
    },
    { path: new URL(page.url()).pathname, selectors },
    { polling: 25, timeout: 0 },
  )
  return (await result.jsonValue())?.index ?? -1
}

/**
 * Presses one available button or card after the other until `isDone` returns true. Returns the number of cards played.
 */
export async function play(page: Page, input: keyof typeof PRESS_BY_INPUT, isDone: (cards: number) => boolean) {
  const press = PRESS_BY_INPUT[input]
  const selectors = pressableControls(input)
  let playedCount = 0
  while (!isDone(playedCount)) {
    const next = await findVisible(page, selectors)
    if (next < 0) continue
    const isCard = next === selectors.length - 1
    // A click can fail because the table has changed; the loop then looks for another button. Cards get a long timeout,
    // because a card that is played just after the timeout would not be counted.
    const isPressed = await press(page.locator(selectors[next]).first(), isCard ? 8000 : 1000).then(
      () => true,
      () => false,
    )
    if (isPressed && isCard) playedCount++
  }
  return playedCount
}

/** Returns a condition for `play` that is true once the page has the given path. */
export const hasReached = (page: Page, path: string) => () => new URL(page.url()).pathname === path
