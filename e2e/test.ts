import { test as base } from '@playwright/test'

/**
 * Takes a picture of every open page when a test fails, and saves it in the test's folder in `test-results`. The test
 * runner has an option for this, but it also takes pictures after tests that pass, which needs a twentieth of the
 * processor time of all browser tests.
 */
export const test = base.extend<{ picturesOfFailure: undefined }>({
  picturesOfFailure: [
    // The test runner keeps the pages open until this function ends, because it has the parameter `context`.
    async ({ browser, context: _ }, use, info) => {
      await use(undefined)
      if (info.status === info.expectedStatus) return
      const pages = browser.contexts().flatMap((context) => context.pages())
      for (const [index, page] of pages.entries()) {
        const path = info.outputPath(`page-${index + 1}.png`)
        // If a page no longer responds, its picture is left out.
        await page.screenshot({ path, timeout: 5000 }).catch(() => {})
      }
    },
    { auto: true },
  ],
})
