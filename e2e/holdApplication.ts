import type { Page } from '@playwright/test'

/** Loads the page, but not the application's script until the returned function is called. */
export async function holdApplication(page: Page): Promise<() => void> {
  let comesAtLast = () => {}
  const late = new Promise<void>((resolve) => {
    comesAtLast = resolve
  })
  await page.route(/start-[^/]*\.js$/, async (route) => {
    await late
    await route.continue()
  })
  return comesAtLast
}
