import { expect, type Locator } from '@playwright/test'

/**
 * Expects that a landing page has scrolled to a section, so that it begins right below the page's bar. The tests' browser
 * scrolls by whole device pixels, which are two CSS pixels each.
 */
export async function expectBelowBar(section: Locator): Promise<void> {
  const top = () => section.evaluate((element) => element.getBoundingClientRect().top)
  await expect.poll(async () => Math.abs((await top()) - 59)).toBeLessThan(2)
}
