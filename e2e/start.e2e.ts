import { expect, test } from '@playwright/test'

test('the page opens without a complaint of the browser', async ({ page }) => {
  const complaints: string[] = []
  page.on('pageerror', (error) => complaints.push(String(error)))
  page.on('console', (message) => message.type() === 'error' && complaints.push(message.text()))
  await page.goto('/')
  await expect(page.getByTestId('app')).toBeVisible()
  expect(complaints).toEqual([])
})

test('a missing file is a 404, a path of the router is the page', async ({ request }) => {
  for (const path of ['/audio/none.mp3', '/icons/none.png', '/ws-config.json'])
    expect((await request.get(path)).status(), path).toBe(404)
  expect((await request.get('/lobby')).headers()['content-type']).toContain('text/html')
})
