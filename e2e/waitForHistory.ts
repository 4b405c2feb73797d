import type { Page } from '@playwright/test'

/**
 * Waits until the browser's history has an entry for each open dialog, and none for closed ones. A closed dialog goes back
 * in the history shortly afterwards, which would cancel a navigation of the test.
 */
export const waitForHistory = (page: Page) =>
  page.waitForFunction(() => (window.history.state?.over ?? 0) === document.querySelectorAll('dialog[open]').length)
