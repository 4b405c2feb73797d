import { expect, type Locator } from '@playwright/test'

/**
 * Expects that a landing page has scrolled until the section begins right below the page's bar. The position can differ
 * by a pixel, because the browser of the tests scrolls in steps of two.
 */
export async function expectBelowBar(section: Locator): Promise<void> {
  const top = () => section.evaluate((element) => element.getBoundingClientRect().top)
  await expect.poll(async () => Math.abs((await top()) - 59)).toBeLessThan(2)
}
