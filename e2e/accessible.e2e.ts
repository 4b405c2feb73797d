import { AxeBuilder } from '@axe-core/playwright'
import { expect, type Page, test } from '@playwright/test'
import { KESTANI_PAGES, MAIN_PAGES } from '../src/app/pages'
import { NEWS_POSTS } from '../src/learn/news/newsPosts'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'

test.use({ viewport: { width: 844, height: 390 }, contextOptions: { reducedMotion: 'reduce' } })

const PAGES_AT_ONCE = 4
const PATIENCE = { timeout: 30_000 }

const addressOf = (path: string) => path.replace(':slug', NEWS_POSTS[0].slug).replace(/:\w+/, 'ABC123')

/** As a link does it: starting the application anew for each page would take most of the time. */
async function goWithin(page: Page, address: string) {
  await page.evaluate((address) => {
    for (const shown of document.querySelectorAll('#root > *')) shown.setAttribute('data-seen', '')
    history.pushState(null, '', address)
    dispatchEvent(new PopStateEvent('popstate'))
  }, address)
  await expect(page.locator('#root > :not([data-seen], .page-loading)').first(), address).toBeAttached(PATIENCE)
  await expect(page.getByTestId('page-loading'), address).toHaveCount(0, PATIENCE)
}

async function findingsOn(page: Page, path: string): Promise<string[]> {
  await goWithin(page, addressOf(path))
  const { violations } = await new AxeBuilder({ page })
    .options({ resultTypes: ['violations'], preload: false })
    // No page has frames; otherwise each check would open a page of its own to put them together.
    .setLegacyMode()
    .analyze()
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) =>
      nodes.map(({ target, any, all, none }) => {
        const [reason] = [...any, ...all, ...none]
        return `${path} ${id}: ${target.join(' ')} (${reason?.message})`
      }),
    )
}

test('an accessibility checker finds nothing serious on any page', async ({ context, page }) => {
  test.setTimeout(180_000)
  await context.addInitScript(returningPlayer)
  await signIn(page, (await newAccount(page, 'accessible')).email)
  const waiting = ['/', ...[...MAIN_PAGES, ...KESTANI_PAGES].filter(({ load }) => load).map(({ path }) => path)]
  const findings: string[] = []
  const checkPages = async () => {
    const page = await context.newPage()
    await page.goto('/legal/terms')
    for (let path = waiting.shift(); path; path = waiting.shift()) findings.push(...(await findingsOn(page, path)))
  }
  await Promise.all(Array.from({ length: PAGES_AT_ONCE }, checkPages))
  expect(findings.sort().join('\n')).toBe('')
})
