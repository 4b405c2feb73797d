/*
 * Plays through the application while `translatePage` replaces its texts in the way a translating
 * browser does, and checks that React still updates what the player sees. The imitation has to be
 * in place before the texts that it should catch, so it is mostly added as an init script.
 * `expectIntact` then compares the page with what React rendered last, at several points of each
 * longer test. Some tests look for `«` as well, because a page that was not translated at all
 * would pass that comparison, too.
 */
import { type Browser, expect, type Page } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { createGameServer } from '../server/game/gameServer'
import { NO_LIMITS } from '../server/game/tests/openTable'
import { seededRandom } from '../src/engine/match/seededRandom'
import { delayAppStart } from './delayAppStart'
import { collectErrors, hasReached, play } from './playMatch'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'
import { findStaleTexts, translatePage } from './translator'

/** Expects that all texts on the page are current, and that it has thrown no errors. */
async function expectIntact(page: Page, errors: string[]) {
  // Both values are compared once, without retrying, so callers first wait until the page has
  // reached the state they want to check.
  expect(await findStaleTexts(page)).toEqual([])
  expect(errors).toEqual([])
}

test.describe('while the browser translates the pages', () => {
  const PLAYED_BY_TEST = { clockScale: 0.05, turnSeconds: 200, begin: LAST_HAND_SETTINGS }

  test('a match of 304 can be played to its summary', async ({ page }) => {
    const errors = collectErrors(page)
    await page.addInitScript(translatePage, { reordersSentences: true })
    await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
    await page.goto('/game')
    const isSummaryOpen = hasReached(page, '/match-summary')
    while (!isSummaryOpen()) {
      await play(page, 'mouse', (cards) => cards > 0 || isSummaryOpen())
      // Checking after each call of `play` reports an outdated text close to the moment at which
      // it arose, and not only at the summary.
      await expectIntact(page, errors)
    }
    await expect(page.getByTestId('ms-winner')).toContainText('«')
    await expectIntact(page, errors)
  })

  // Two pages and two moments at which the translation begins make four tests.
  for (const { url, control, outcome } of [
    { url: '/', control: 'Play Free Now', outcome: 'play-as-guest' },
    { url: '/lobby', control: 'QUICK PLAY', outcome: 'quickplay-tier-picker-confirm' },
  ])
    for (const start of ['before the first script', 'after the press'])
      test(`“${control}” and the answer about cookies count if they are pressed while the game loads, and the translation begins ${start}`, async ({
        page,
      }) => {
        await page.addInitScript(returningPlayer)
        // Without a stored answer the first screen asks about cookies, and `Reject all` can be
        // pressed there.
        await page.addInitScript(() => localStorage.removeItem('velmora304:consent:v1'))
        if (start === 'before the first script') await page.addInitScript(translatePage, { reordersSentences: false })
        const loadApplication = await delayAppStart(page)
        await page.goto(url, { waitUntil: 'commit' })
        const firstScreen = page.locator('.first-screen')
        await firstScreen.getByText('Reject all').click()
        // `hasText` looks for a part of the text, so the same locator still matches when “Play
        // Free Now” has become “«Play Free Now»”.
        const pressed = firstScreen.locator('h2, a', { hasText: control })
        await pressed.click()
        if (start === 'after the press') {
          await page.evaluate(translatePage, { reordersSentences: false })
          // `translatePage` only sets up an observer, which does nothing until the document
          // changes. Adding an empty element is such a change, and makes it translate all texts
          // that are already there.
          await page.evaluate(() => document.body.append(document.createElement('i')))
        }
        await expect(pressed).toContainText('«')
        // The application is let in only now, so it takes over a first screen that has been both
        // pressed and translated.
        loadApplication()
        await expect(page.getByTestId(outcome)).toBeVisible()
        await expect(page.getByTestId('cookie-consent')).toHaveCount(0)
      })

  test('the trump dialog of 29 names the selected suit', async ({ page }) => {
    const errors = collectErrors(page)
    await page.addInitScript(translatePage, { reordersSentences: false })
    await page.addInitScript(returningPlayer)
    await page.addInitScript(() => {
      // The steps below name certain cards of the hand, so they depend on this seed.
      window.__kestani29_settings = { matchSeed: 29, clockScale: 0.3 }
    })
    await page.goto('/kestani29/play')
    await page.getByTestId('bid-btn-17').click()
    await page.getByTestId('confirm-bid').click()
    // The second card makes React replace a suit that has already been translated, which is where
    // an outdated name could remain.
    for (const [card, suit] of [
      ['diamonds-9', 'Diamonds'],
      ['spades-J', 'Spades'],
    ]) {
      await page.getByTestId(`hand-hit-${card}`).click()
      // The suit and the words after it are separate text nodes, so each gets its own quotation
      // marks. With `reordersSentences` they could change places, and this text would not be
      // found.
      await expect(page.getByTestId('trump-pick-instruction')).toContainText(`«${suit}»« will be trump»`)
    }
    await page.getByTestId('tcp-closed').click()
    await expectIntact(page, errors)
  })

  test('a match at a private table shows its result, and a rematch starts', async ({ page }) => {
    const server = await createGameServer({
      port: 0,
      settings: { matchScale: 0.02, begin: LAST_HAND_SETTINGS, rates: NO_LIMITS },
      random: seededRandom(1),
    })
    const errors = collectErrors(page)
    const wsUrl = `ws://127.0.0.1:${server.port}/ws`
    await page.route('**/ws-config.json', (route) => route.fulfill({ json: { wsUrl } }))
    await page.addInitScript(translatePage, { reordersSentences: true })
    await page.addInitScript(returningPlayer)
    await page.goto('/private-table')
    await page.getByTestId('private-table-create-action').click()
    await expect(page).toHaveURL(/\/private-room\/\w{6}$/)
    await expectIntact(page, errors)
    for (const _match of ['first', 'second']) {
      // The first match starts from the room and the second from the rematch dialog, so `or` finds
      // the right button in both rounds.
      await page.getByTestId('private-room-start-with-bots').or(page.getByTestId('rematch-modal-confirm')).click()
      await expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 60_000 })
      await expectIntact(page, errors)
    }
    await server.close()
  })

  test('random changes of the content leave no outdated text', async ({ page }) => {
    // The bundle stays in memory and is put into the blank page as a script. React reads
    // `process.env.NODE_ENV`, which a browser does not have and which Vite leaves as it is in
    // library builds, so it is defined here.
    const bundles = await build({
      configFile: false,
      logLevel: 'warn',
      define: { 'process.env.NODE_ENV': '"production"' },
      build: { write: false, lib: { entry: 'e2e/randomContent.tsx', formats: ['iife'], name: 'randomContent' } },
    })
    // For a library, Vite returns a list with one result per format, here just one.
    const [{ output }] = bundles as Rolldown.RolldownOutput[]
    await page.addScriptTag({ content: output[0].code })
    for (const isMarked of [true, false])
      expect(await page.evaluate((isMarked) => window.findStaleContent(isMarked), isMarked)).toBeUndefined()
  })

  async function openClubsAs(browser: Browser, name: string) {
    // A context of its own keeps each player's session apart from the other's in the browser's
    // storage.
    const page = await (await browser.newContext()).newPage()
    const errors = collectErrors(page)
    // One player's browser changes the word order and the other's does not, so the test covers
    // both kinds of translation.
    await page.addInitScript(translatePage, { reordersSentences: name === 'bobby' })
    await page.addInitScript(returningPlayer)
    const { email } = await newAccount(page, name)
    await signIn(page, email)
    await page.goto('/lobby')
    await page.getByTestId('lobby-topbar-coins-pill').click()
    await expect(page).toHaveURL(/\/store$/)
    await expect(page.getByTestId('pps-title')).toContainText('«')
    await expectIntact(page, errors)
    await page.goBack()
    await expectIntact(page, errors)
    await page.goto('/clubs')
    return { page, errors }
  }

  test('lobby and store open, and a player joins and leaves a club', async ({ browser }) => {
    const [ann, bob] = await Promise.all([openClubsAs(browser, 'annika'), openClubsAs(browser, 'bobby')])
    const name = `Club ${Math.random().toString(36).slice(2)}`
    await ann.page.getByTestId('clubs-create-cta').click()
    await ann.page.getByTestId('clubs-create-name-input').fill(name)
    await ann.page.getByTestId('clubs-create-submit').click()
    // `toHaveText` compares the whole text, so this also shows that the club's name is left
    // untranslated.
    await expect(ann.page.getByTestId('clubs-detail-name')).toHaveText(name)
    await bob.page.getByTestId('clubs-search-input').fill(name)
    await bob.page.getByRole('button', { name }).click()
    await bob.page.getByTestId('clubs-detail-join').click()
    await expect(bob.page.getByTestId('clubs-detail-leave')).toBeVisible()
    // Ann leaves the club she founded while Bob is still a member, and Bob leaves it last.
    for (const { page, errors } of [ann, bob]) {
      await expectIntact(page, errors)
      await page.getByTestId('clubs-detail-leave').click()
      await expect(page.getByTestId('clubs-create-cta')).toBeEnabled()
      await expectIntact(page, errors)
    }
  })
})
