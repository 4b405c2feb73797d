import { expect, type Page } from '@playwright/test'

/**
 * Opens a page and cuts its connection as soon as it has preloaded a certain file, and all files that it has requested
 * together with it.
 */
export async function openAndLoseConnection(page: Page, url: string, preloadedFile: RegExp): Promise<void> {
  const pendingFiles = new Set<string>()
  page.on('request', (request) => request.url().includes('/assets/') && pendingFiles.add(request.url()))
  page.on('requestfinished', (request) => pendingFiles.delete(request.url()))
  page.on('requestfailed', (request) => pendingFiles.delete(request.url()))
  const preload = page.waitForResponse(preloadedFile)
  await page.goto(url)
  await preload
  await expect.poll(() => [...pendingFiles]).toEqual([])
  await page.context().setOffline(true)
}
