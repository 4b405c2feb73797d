import { expect, type Page } from '@playwright/test'
import axe from 'axe-core'
import { navigateInApp } from './navigateInApp'
import { pageGroups } from './pageGroups'
import { returningPlayer } from './returningPlayer'
import { addTester, newAccount, signIn } from './signIn'
import { test } from './test'

test.use({ viewport: { width: 844, height: 390 } })

async function findingsOn(page: Page, url: string, expectedTestId?: string): Promise<string[]> {
  await navigateInApp(page, url)
  if (expectedTestId) await expect(page.getByTestId(expectedTestId), url).toBeVisible()
  const { violations } = await page.evaluate(() =>
    window.axe.run(document, { resultTypes: ['violations'], preload: false }),
  )
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) =>
      nodes.map(({ target, any, all, none }) => {
        const [reason] = [...any, ...all, ...none]
        return `${url} ${id}: ${target.join(' ')} (${reason?.message})`
      }),
    )
}

/** Loads the application and the accessibility checker. The test then opens all other pages without a reload. */
async function openWithChecker(page: Page) {
  await page.goto('/legal/terms')
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  await page.evaluate(axe.source)
}

declare global {
  interface Window {
    axe: typeof axe
  }
}

for (const { name, addresses } of pageGroups()) {
  test(`no page has serious accessibility errors, ${name}`, async ({ page }) => {
    await page.addInitScript(returningPlayer)
    await signIn(page, (await newAccount(page, 'accessible')).email)
    await openWithChecker(page)
    const findings: string[] = []
    for (const url of addresses) findings.push(...(await findingsOn(page, url)))
    expect(findings.join('\n')).toBe('')
  })
}

/**
 * The pages for operators. Tabs of the same page must not be neighbours in this list, because the test could then check
 * the first tab twice.
 */
const OPERATOR_PAGES = [
  ['/founder/kpis', 'founder-kpis-health-notes'],
  ['/founder', 'founder-hub-grid'],
  ['/founder/kpis#retention', 'founder-kpis-retention-curve'],
  ['/founder/closed-testing', 'founder-closed-testing-roster'],
  ['/founder/kpis#quality', 'founder-kpi-push-delivery-section'],
  ['/founder/ads-ops?proof=ready', 'fa-view-overview'],
  ['/founder/kpis#acquisition', 'founder-kpis-acquisition-funnel'],
] as const

test('the operator pages have no serious accessibility errors while they show data', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  const { email } = await newAccount(page, 'operator')
  await addTester(page, email)
  await signIn(page, email)
  await openWithChecker(page)
  const findings: string[] = []
  for (const [url, expectedTestId] of OPERATOR_PAGES) findings.push(...(await findingsOn(page, url, expectedTestId)))
  expect(findings.join('\n')).toBe('')
})

test('dialogs are opaque with a contrast theme of Windows, which removes gradients', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' })
  await page.goto('/settings')
  await page.getByTestId('cookie-consent-settings').click()
  // A transparent colour would be rgba(…).
  await expect(page.getByTestId('cookie-consent-overlay').locator('> *')).toHaveCSS('background-color', /^rgb\(/)
})
