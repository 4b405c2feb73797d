import type { Page } from '@playwright/test'

/** Loads the page, but delays the application's script until the returned function is called. */
export async function delayAppStart(page: Page): Promise<() => void> {
  let loadApplication = () => {}
  const startAllowed = new Promise<void>((resolve) => {
    loadApplication = resolve
  })
  await page.route(/start-[^/]*\.js$/, async (route) => {
    await startAllowed
    await route.continue()
  })
  return loadApplication
}
