import { expect, type Page } from '@playwright/test'

/**
 * Opens a page without reloading the application, like a link. Reloading it for every page takes most of the time of a
 * test that visits many.
 */
export async function navigateInApp(page: Page, url: string) {
  await page.evaluate((url) => {
    for (const element of document.querySelectorAll('#root > *')) element.setAttribute('data-seen', '')
    history.pushState(null, '', url)
    dispatchEvent(new PopStateEvent('popstate'))
  }, url)
  await expect(page.locator('#root > :not([data-seen], .page-loading)').first(), url).toBeAttached()
  await expect(page.getByTestId('page-loading'), url).toHaveCount(0)
}
