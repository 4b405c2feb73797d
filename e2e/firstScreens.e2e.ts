import { expect, type Route } from '@playwright/test'
import { delayAppStart } from './delayAppStart'
import { test } from './test'

const FIRST_VISITS = [
  { url: '/lobby', text: 'Welcome to the table', control: 'Begin', outcome: 'l304-engine-stage' },
  {
    url: '/r/ABC234',
    text: 'A friend invites you to the private table ABC234',
    control: 'Lobby',
    outcome: 'onboarding-title',
  },
  { url: '/kestani29', text: 'Race To 29', control: '▶ Play Free Now', outcome: 'kestani29-lobby' },
]

for (const { url, text, control, outcome } of FIRST_VISITS)
  test(`new players see ${url} before the application has loaded, and what they press early takes effect`, async ({
    page,
  }) => {
    const loadApplication = await delayAppStart(page)
    await page.goto(url, { waitUntil: 'commit' })
    const firstScreen = page.locator('.first-screen')
    await expect.poll(async () => (await firstScreen.innerText()).replace(/\s+/g, ' ')).toContain(text)
    await firstScreen.getByRole('button', { name: 'Reject all' }).click()
    await firstScreen
      .getByRole('button', { name: control })
      .or(firstScreen.getByRole('link', { name: control }))
      .click()
    expect(await page.locator('#root > *').count()).toBe(0)
    loadApplication()
    await expect(page.getByTestId(outcome)).toBeVisible()
    await expect(firstScreen).toHaveCount(0)
    await expect(page.getByTestId('cookie-consent')).toHaveCount(0)
  })

for (const { outage, lose, pageLoads } of [
  {
    outage: 'a script that is answered once with an error',
    lose: (route: Route) => route.fulfill({ status: 503 }),
    pageLoads: 0,
  },
  {
    outage: 'a reload by the player',
    lose: async (route: Route) => void route.request().frame().page().reload(),
    pageLoads: 1,
  },
])
  test(`a button that was pressed early takes effect after ${outage}, and the page never reloads itself`, async ({
    page,
  }) => {
    let startOutage = () => {}
    const isPressed = new Promise<void>((resolve) => {
      startOutage = resolve
    })
    await page.route(/start-[^/]*\.js$/, (route) => isPressed.then(() => lose(route)), { times: 1 })
    await page.goto('/kestani29', { waitUntil: 'commit' })
    await page.locator('.first-screen').getByRole('link', { name: '▶ Play Free Now' }).click()
    let loads = 0
    page.on('request', (request) => {
      if (request.isNavigationRequest()) loads++
    })
    startOutage()
    await expect(page.getByTestId('kestani29-lobby')).toBeVisible()
    expect(loads).toBe(pageLoads)
  })

for (const { pointer, clicks } of [
  { pointer: 'left', clicks: 1 },
  { pointer: 'right', clicks: 0 },
  { pointer: 'finger', clicks: 1 },
] as const)
  test(`a link that is held down (${pointer}) while the real page appears is clicked ${clicks} times`, async ({
    page,
  }) => {
    const loadApplication = await delayAppStart(page)
    await page.goto('/kestani29', { waitUntil: 'commit' })
    const link = page.locator('.first-screen').getByRole('link', { name: '▶ Play Free Now' })
    await link.hover()
    const { x, y } = (await link.boundingBox()) ?? { x: 0, y: 0 }
    const devtools = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
      devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
    await (pointer === 'finger'
      ? touch('touchStart', [{ x: x + 20, y: y + 20 }])
      : page.mouse.down({ button: pointer }))
    loadApplication()
    await expect(page.locator('.first-screen')).toHaveCount(0)
    const clicked = await page.evaluateHandle(() => {
      const links: EventTarget[] = []
      window.addEventListener('click', ({ target }) => target instanceof HTMLAnchorElement && links.push(target), true)
      return links
    })
    await (pointer === 'finger' ? touch('touchEnd', []) : page.mouse.up({ button: pointer }))
    await expect(page).toHaveURL(clicks ? '/kestani29/lobby' : '/kestani29')
    expect(await clicked.evaluate((links) => links.length)).toBe(clicks)
  })

test.describe('on a phone', () => {
  test.use({ viewport: { width: 412, height: 823 }, hasTouch: true })

  test('an upright phone shows at once that it has to be rotated, and for which table', async ({ page }) => {
    const loadApplication = await delayAppStart(page)
    await page.goto('/private-table?join=abc234&tab=join', { waitUntil: 'commit' })
    await expect(page.locator('.first-screen')).toContainText('A seat is waiting for you at the private table ABC234')
    loadApplication()
    await expect(page.getByTestId('orientation-gate')).toContainText('private table ABC234')
    await page.setViewportSize({ width: 823, height: 412 })
    await expect(page.getByTestId('private-table-invitation')).toBeVisible()
  })
})

test('a button that was reached with the Tab key before the application has loaded keeps the focus, and Enter presses it', async ({
  page,
}) => {
  const loadApplication = await delayAppStart(page)
  await page.goto('/lobby', { waitUntil: 'commit' })
  const begin = page.getByRole('button', { name: 'Begin' })
  await expect(begin).toBeVisible()
  while (!(await begin.evaluate((button) => button === document.activeElement))) await page.keyboard.press('Tab')
  loadApplication()
  await expect(page.locator('.first-screen')).toHaveCount(0)
  await page.keyboard.press('Enter')
  await expect(page.getByTestId('l304-engine-stage')).toBeVisible()
})

for (const url of ['/lobby', '/signin'])
  test(`the cookie question of a first visit to ${url} does not move the page, and can be answered at once`, async ({
    page,
  }) => {
    await page.addInitScript(() => {
      const shifts = Object.assign(window, { shifts: 0 })
      new PerformanceObserver((list) => {
        for (const entry of list.getEntries()) shifts.shifts += (entry as PerformanceEntry & { value: number }).value
      }).observe({ type: 'layout-shift', buffered: true })
    })
    await page.goto(url)
    await page.getByRole('button', { name: 'Reject all' }).click({ trial: true })
    expect(await page.evaluate(() => Reflect.get(window, 'shifts'))).toBeLessThan(0.01)
    await page.getByRole('button', { name: 'Reject all' }).click()
    await expect(page.getByRole('region', { name: 'Cookie consent' })).toHaveCount(0)
  })
