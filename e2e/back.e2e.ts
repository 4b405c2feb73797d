/*
 * Presses Back in many situations and checks which dialog, page or question it reaches. The tests
 * read two things from the browser: the address, and the number `over` in `history.state`, which
 * rises with each open dialog. They wait for that number before they go on, because a dialog's
 * history entry can appear or go later than the dialog itself. Tests at online tables start a game
 * server of their own and answer the request for `ws-config.json` with its address, which must be
 * set up before the page connects. The last group puts a small web server in front of the app to
 * imitate a release that disappears.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, type Page } from '@playwright/test'
import { createGameServer } from '../server/game/gameServer'
import { NO_LIMITS, openTable } from '../server/game/tests/openTable'
import { joinSeat } from './joinSeat'
import { phoneApp } from './phoneApp'
import { returningPlayer } from './returningPlayer'
import { enter, newAccount } from './signIn'
import { test } from './test'

/**
 * Returns a polling expectation, so the caller adds `.toBe(...)` and the address is read again
 * until it fits. Only the path counts: `/lobby?seen=1` passes as `/lobby`.
 */
const path = (page: Page) => expect.poll(() => page.evaluate(() => location.pathname))

/**
 * Waits until the browser's history has an entry for each open dialog. The test would otherwise go back before the
 * entry exists.
 */
const waitForOpenDialogs = (page: Page, open: number) =>
  expect.poll(() => page.evaluate(() => window.history.state?.over ?? 0)).toBe(open)

// `/about` is opened first, so that a known page lies under the lobby. The last Back must reach it
// in one step: a single entry left by one of the panels would keep the address at `/lobby`.
test('Back closes the open panel, and a panel that was closed by its button leaves no history entry', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer)
  const at = (testId: string) => page.getByTestId(testId)
  const [dock, panel] = [at('lobby-topbar-avatar'), at('player-dock-panel')]
  await page.goto('/about')
  await page.goto('/lobby')

  await dock.click()
  await waitForOpenDialogs(page, 1)
  await page.goBack()
  await expect(panel).toHaveCount(0)
  await path(page).toBe('/lobby')

  // A link in the panel replaces the panel's history entry.
  await dock.click()
  // The history is now `/about`, `/lobby`, `/settings`. If the link added its page on top of the
  // panel's entry instead, the Back below would return to the entry of the open panel.
  await at('player-dock-settings').click()
  await expect(page).toHaveURL(/\/settings$/)
  await page.goBack()
  await expect(page).toHaveURL(/\/lobby$/)
  await expect(panel).toHaveCount(0)

  // The next page opens while the panel is still closing.
  await dock.click()
  // Both clicks are made inside the page, 1 ms apart. Separate clicks from the test would each
  // take a round trip to the browser, and the panel could have finished closing before the second
  // one.
  await page.evaluate(() => {
    document.querySelector<HTMLElement>('[data-testid="player-dock-close"]')?.click()
    setTimeout(() => document.querySelector<HTMLElement>('[data-testid="lobby-tab-rules"]')?.click(), 1)
  })
  await expect(page).toHaveURL(/\/rules$/)
  await at('rules-card-scoring').click()
  await expect(page).toHaveURL(/#scoring$/)
  // After a reload no dialog is open, so the browser's Back button leads to the previous page at once.
  await page.reload()
  // The pattern ends with `rules`, so an address that still has `#scoring` does not pass. Waiting
  // here makes sure that the next Back starts from the page and not from the section's entry.
  await expect(page).toHaveURL(/\/rules$/)
  await page.goBack()
  await expect(page).toHaveURL(/\/lobby$/)

  await dock.click()
  await waitForOpenDialogs(page, 1)
  // A browser keeps `history.state` across a reload, so `over` would still be 1 although no panel
  // is on the screen. The page has to bring it back to 0 before the panel is opened again.
  await page.reload()
  await waitForOpenDialogs(page, 0)
  await dock.click()
  await waitForOpenDialogs(page, 1)
  await at('player-dock-close').click()
  await waitForOpenDialogs(page, 0)
  await page.goBack()
  await expect(page).toHaveURL(/\/about$/)
})

test('in the phone app, Back closes an open panel, then goes back, and leaves the app on its first page', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer)
  await page.addInitScript(phoneApp)
  // The phone's Back button reaches the page as an event, not as a browser navigation, so the page
  // itself decides what happens. `idx` is the position in the history: at 0, or without a state,
  // `canGoBack` is false.
  const pressBack = () =>
    page.evaluate(() => window.phone.dispatch('backButton', { canGoBack: (window.history.state?.idx ?? 0) > 0 }))
  const isMinimized = () => page.evaluate(() => window.phone.isMinimized ?? false)
  await page.goto('/')
  await page.getByTestId('play-as-guest').click()
  await page.getByTestId('lobby-topbar-avatar').click()
  await waitForOpenDialogs(page, 1)
  await pressBack()
  await expect(page.getByTestId('player-dock-panel')).toHaveCount(0)
  await pressBack()
  await path(page).toBe('/signin')
  // The second press still had a page to return to, so it must not minimize the app. Only the
  // third press, made on the first page, may do that, and it leaves the address as it is.
  expect(await isMinimized()).toBe(false)
  await pressBack()
  await expect.poll(isMinimized).toBe(true)
  await path(page).toBe('/signin')
})

test('a section opened from a shared link can be closed and opened again without leaving the page', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/about')
  for (const [url, card, back] of [
    ['/rules#scoring', 'rules-card-scoring', 'rules-detail-back'],
    ['/kestani29/rules#dealing', 'kestani29-rules-chapter-dealing', 'kestani29-rules-back'],
  ] as const) {
    await page.goto(url)
    // The second round starts from whatever the first closing left in the address and the history,
    // and the same card must open its section once more.
    for (const _ of ['the first time', 'again']) {
      await page.getByTestId(card).click()
      await page.getByTestId(back).click()
      await expect(page.getByTestId(card)).toBeVisible()
    }
  }
  await page.goBack()
  await expect(page).toHaveURL(/\/rules$/)
})

test('after signing in from the lobby, Back opens neither the lobby nor the sign-in page again', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  const at = (testId: string) => page.getByTestId(testId)
  // Creates the account before the visit starts, so that the form reached from the lobby only has
  // to sign in.
  const { email } = await newAccount(page, 'back')
  await page.goto('/')
  await page.getByRole('link', { name: 'Play Free Now' }).click()
  await at('play-as-guest').click()
  await at('lobby-topbar-avatar').click()
  await at('player-dock-signin').click()
  await enter(page, email, 'a good secret')
  await path(page).toBe('/lobby')
  // This dialog opens by itself after signing in and has its own history entry, so the first Back
  // only closes it. The second one must go from the lobby straight to `/`, past the sign-in page
  // and the lobby that the guest had visited.
  await expect(at('daily-streak-modal')).toBeVisible()
  await waitForOpenDialogs(page, 1)
  await page.goBack()
  await expect(at('daily-streak-modal')).toHaveCount(0)
  await page.goBack()
  await path(page).toBe('/')
})

test('pages open if the browser navigates slowly, rejects history entries or has lost messages', async ({ page }) => {
  // Collects uncaught errors from the whole test. The last line expects none, so the exception
  // thrown by `pushState` below has to be caught by the app.
  const errors: Error[] = []
  page.on('pageerror', (error) => errors.push(error))
  await page.addInitScript(returningPlayer)
  // Replaces browser functions before the page's own scripts run. The delay of `go` applies all
  // the time, while the other two failures are switched on by the address: `#strict` makes
  // `pushState` throw, and `#leaving` drops messages. The replacements are `function`s and not
  // arrows, because the original functions need the object they were called on as `this`.
  await page.addInitScript(() => {
    const { go, pushState } = History.prototype
    History.prototype.go = function (delta) {
      setTimeout(() => go.call(this, delta), 1500)
    }
    History.prototype.pushState = function (...entry) {
      if (location.hash === '#strict') throw new DOMException('Too many entries', 'SecurityError')
      pushState.apply(this, entry)
    }
    const { postMessage } = MessagePort.prototype
    MessagePort.prototype.postMessage = function (message) {
      // The title tells the test that a message has really been dropped. Without this sign, the
      // test could restore the page before anything was lost.
      if (location.hash === '#leaving') document.title = 'A message was lost'
      else postMessage.call(this, message)
    }
  })
  const at = (testId: string) => page.getByTestId(testId)
  await page.goto('/lobby')
  await at('lobby-topbar-avatar').click()
  await waitForOpenDialogs(page, 1)
  // Marks the current entry with a query but keeps its state, so `over` stays 1. The Back below
  // must arrive at the lobby with this mark.
  await page.evaluate(() => history.replaceState(history.state, '', '?seen=1'))
  await at('player-dock-close').click()
  await at('lobby-tab-rules').click()
  // The delayed `go` fires after 1500 ms, so 2000 ms is long enough to see its effect. A late step
  // back must not take the player away from the rules page, which was opened in the meantime.
  await page.waitForTimeout(2000)
  await expect(at('rules-page')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/\/lobby\?seen=1$/)

  await page.evaluate(() => history.replaceState(history.state, '', '#strict'))
  // No entry can be added now, so `over` is no measure here, and the test looks at the panel
  // itself.
  await at('lobby-topbar-avatar').click()
  await expect(at('player-dock-panel')).toBeVisible()
  await at('player-dock-close').click()
  await expect(at('player-dock-panel')).toHaveCount(0)

  // Firefox loses the messages that a page sends to itself while the player leaves for another site.
  await page.evaluate(() => history.replaceState(history.state, '', '#leaving'))
  await at('lobby-topbar-avatar').click()
  await expect(page).toHaveTitle('A message was lost')
  // The hash is cleared first, so that messages get through again when the event arrives.
  // `persisted: true` is what a browser reports when it shows a page again from its back/forward
  // cache.
  await page.evaluate(() => {
    history.replaceState(history.state, '', '#')
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  })
  await at('player-dock-settings').click()
  await expect(at('settings-hub-card-actions')).toBeVisible()
  expect(errors).toEqual([])
})

test('in portrait mode, the phone’s Back button works although the rotate prompt covers the page', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/about')
  await page.goto('/lobby')
  const [prompt, panel] = [page.getByTestId('orientation-gate'), page.getByTestId('player-dock-panel')]
  await page.getByTestId('lobby-topbar-avatar').click()
  await waitForOpenDialogs(page, 1)
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(prompt).toBeVisible()
  // Escape must not reach through the prompt to the panel below, because the next step needs the
  // panel still open.
  await page.keyboard.press('Escape')
  await expect(panel).toBeAttached()

  // The `cancel` event can make the browser leave the page, so it is sent only after `evaluate` has returned.
  const requestClose = () =>
    prompt.evaluate((dialog) => {
      // `cancel` is the event that a browser sends to a dialog when the user asks to close it. It
      // is cancelable, so the page can keep the prompt open and use the request as a Back press.
      setTimeout(() => dialog.dispatchEvent(new Event('cancel', { cancelable: true })))
    })
  // The first request closes the panel under the prompt. The second finds no panel and leaves the
  // page, while the prompt itself is never closed by either.
  await requestClose()
  await expect(panel).toHaveCount(0)
  await expect(prompt).toBeVisible()
  await requestClose()
  await expect(page).toHaveURL(/\/about$/)
})

test('Back does not lead to the waiting room if the match started while a dialog was open there', async ({ page }) => {
  // Port 0 lets the system choose a free port, which is then read from `server.port`. Tests that
  // run at the same time therefore do not collide.
  const server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  const [host, guest] = await openTable(server.port, 2)
  await page.route('**/ws-config.json', (route) =>
    route.fulfill({ json: { wsUrl: `ws://127.0.0.1:${server.port}/ws` } }),
  )
  await page.addInitScript(returningPlayer)
  await joinSeat(page, guest)
  // Added after the seat is taken, so that it applies from the next page load on. Without a stored
  // answer the cookie question appears again, and its settings are the dialog that is open when
  // the match starts.
  await page.addInitScript(() => localStorage.removeItem('velmora304:consent:v1'))
  await page.goto(`/private-room/${guest.roomId}`)
  const at = (testId: string) => page.getByTestId(testId)
  await at('cookie-consent-settings').click()
  await waitForOpenDialogs(page, 1)

  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await expect(at('corner-settings')).toBeVisible()
  // The table has replaced the waiting room while the dialog stayed open, so there is still
  // exactly one entry for it. After it is closed, Back must ask about leaving at `/game` instead
  // of showing the waiting room.
  await waitForOpenDialogs(page, 1)
  await at('cookie-consent-save').click()
  await waitForOpenDialogs(page, 0)
  await page.goBack()
  await expect(at('gprm-leave-confirm')).toBeVisible()
  await path(page).toBe('/game')
  await host.leave()
  await server.close()
})

test('at an online table, Back closes an open panel, then asks before leaving, then closes that question', async ({
  page,
}) => {
  const server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  const [host, ...others] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await page.route('**/ws-config.json', (route) =>
    route.fulfill({ json: { wsUrl: `ws://127.0.0.1:${server.port}/ws` } }),
  )
  await page.addInitScript(returningPlayer)
  await page.goto('/about')
  // The page takes over the host's seat in a match that is already running. That is why only
  // `others` have to leave at the end.
  await joinSeat(page, host)
  const at = (testId: string) => page.getByTestId(testId)
  await at('corner-settings').click()
  await waitForOpenDialogs(page, 1)
  await page.goBack()
  await expect(at('table-settings')).toHaveCount(0)
  await expect(at('gprm-leave-confirm')).toHaveCount(0)
  // The same number serves as the count of questions and of open dialogs: Back asks, Back again
  // closes the question, and a third Back asks once more.
  for (const isAsked of [1, 0, 1]) {
    await page.goBack()
    await expect(at('gprm-leave-confirm')).toHaveCount(isAsked)
    await waitForOpenDialogs(page, isAsked)
  }
  await at('gprm-leave-confirm-return').click()
  await expect(page).toHaveURL(/\/lobby$/)
  await page.goBack()
  await expect(page).toHaveURL(/\/about$/)
  await Promise.all(others.map((player) => player.leave()))
  await server.close()
})

for (const { lobby, start, table, exit } of [
  {
    lobby: '/lobby',
    start: ['lobby-mode-casual', 'quickplay-tier-picker-confirm'],
    table: '/game',
    exit: 'game-premium-exit-pill',
  },
  { lobby: '/kestani29/lobby', start: ['kestani29-mode-quickplay'], table: '/kestani29/play', exit: 'pps-back' },
  { lobby: '/zoze/lobby', start: ['zoze-mode-quickplay'], table: '/zoze/play', exit: 'zoze-exit' },
])
  test(`Back, the table’s exit and closing the page ask before they end the match at ${table}`, async ({ page }) => {
    await page.addInitScript(returningPlayer)
    const question = page.getByTestId('leave-match')
    const startMatch = async () => {
      for (const button of start) await page.getByTestId(button).click()
      await path(page).toBe(table)
      // A match on the device holds one history entry of its own, even with no dialog open. With
      // the question on top, `over` is 2, hence `1 + asked` below.
      await waitForOpenDialogs(page, 1)
    }
    for (const url of ['/rules', '/news', '/about', lobby]) await page.goto(url)
    await startMatch()
    // Both are started together, because the browser's question appears during the closing and
    // must already be awaited. Dismissing it keeps the page open for the remaining steps.
    const [browserQuestion] = await Promise.all([page.waitForEvent('dialog'), page.close({ runBeforeUnload: true })])
    expect(browserQuestion.type()).toBe('beforeunload')
    await browserQuestion.dismiss()
    for (const asked of [1, 0, 1]) {
      await page.goBack()
      await expect(question).toHaveCount(asked)
      await waitForOpenDialogs(page, 1 + asked)
    }
    // On a slow phone, the match stays on the screen for a while, and players press again.
    await page.getByTestId('leave-match-leave').evaluate((button: HTMLElement) => {
      // Both clicks happen in one go, before the page can react to the first. The second must not
      // take the player one page further back than the lobby.
      button.click()
      button.click()
    })
    await path(page).toBe(lobby)

    await startMatch()
    // Staying comes first, because leaving ends the match. Each answer is double-clicked, and the
    // second click must not answer or navigate again.
    for (const answer of ['leave-match-stay', 'leave-match-leave']) {
      // Sends the event directly, because the first dialog of a match may cover the exit.
      await page.getByTestId(exit).dispatchEvent('click')
      await waitForOpenDialogs(page, 2)
      await page.getByTestId(answer).dblclick()
      await expect(question).toHaveCount(0)
    }
    await path(page).toBe(lobby)
    await waitForOpenDialogs(page, 0)
    // Two matches have been played and left, yet the history must look as if neither had happened:
    // one Back leads from the lobby to `/about`.
    await page.goBack()
    await path(page).toBe('/about')
  })

// `unloaded` selects the scripts that never arrive on the first visit, and `missing` is the status
// that old files get later. `returns` says whether the old release becomes available again, and
// `reloads` how often the page may be requested after the player comes back.
for (const { what, unloaded, missing, returns, reloads } of [
  { what: 'an update has deleted its scripts', unloaded: /\.js$/, missing: 404, returns: false, reloads: 1 },
  {
    what: 'an update has deleted its start script',
    unloaded: /start-.*\.js$/,
    missing: 404,
    returns: false,
    reloads: 1,
  },
  { what: 'the server sends pages for deleted scripts', unloaded: /\.js$/, missing: 200, returns: false, reloads: 1 },
  { what: 'its scripts were missing for a while', unloaded: /\.js$/, missing: 404, returns: true, reloads: 0 },
])
  test(`a player who leaves the game before it has loaded, and comes back after ${what}, finds the game`, async ({
    page,
    baseURL,
  }) => {
    // This server has two releases. The assets of the first one are in a folder of their own.
    let state: 'first visit' | 'missing' | 'available' = 'first visit'
    // Counts requests for whole pages only. Scripts and other files have a different
    // `sec-fetch-mode`.
    let loads = 0
    const site = createServer(async ({ url = '/', headers }, response) => {
      if (headers['sec-fetch-mode'] === 'navigate') loads++
      const isAsset = url.startsWith('/assets/')
      const isOldAsset = url.startsWith('/assets/old/')
      // Leaves the request without an answer, so the page is still loading when the player leaves
      // it.
      if (isOldAsset && state === 'first visit' && unloaded.test(url)) return
      if (isOldAsset && state === 'missing') {
        response.writeHead(missing, { 'content-type': 'text/html' }).end('This file is missing')
        return
      }
      // Both releases are the same build: `/assets/old/a.js` is fetched as `/assets/a.js`. Only
      // the address tells them apart.
      const answer = await fetch(baseURL + url.replace('/old/', '/'))
      const type = answer.headers.get('content-type') ?? ''
      // Pages belong to the old release during the first visit, and afterwards only if that
      // release returns. Otherwise the player gets a page that refers to the new addresses.
      const isOld = isOldAsset || (!isAsset && (returns || state === 'first visit'))
      const body = Buffer.from(await answer.arrayBuffer())
      response.writeHead(answer.status, {
        'content-type': type,
        'cache-control': isAsset ? 'max-age=3600' : 'no-cache',
      })
      // Rewrites addresses in old pages and also in old scripts, so that the files which a script
      // loads come from the old folder, too.
      response.end(isOld && /html|script/.test(type) ? body.toString().replaceAll('assets/', 'assets/old/') : body)
    })
    await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve))
    // Replaces the page's timers before it loads, so that the test can skip 16 seconds below
    // instead of waiting for them.
    await page.clock.install()
    await page.addInitScript(returningPlayer)
    // Does not wait for the page to load, because the unanswered requests would hold that up.
    await page.goto(`http://127.0.0.1:${(site.address() as AddressInfo).port}/lobby`, { waitUntil: 'commit' })
    // `main.js` is an example of an ordinary script. `/\.js$/` matches it, so the first screen is
    // expected only where just the start script is held back.
    if (!unloaded.test('main.js')) await expect(page.locator('.first-screen')).toBeVisible()
    await page.goto(`${baseURL}/build-info.json`)
    state = 'missing'
    // The first visit does not count, only what is requested from the return on.
    loads = 0
    await page.goBack({ waitUntil: 'commit' })
    if (returns || missing === 200) {
      await expect(page.locator('#root')).toBeAttached()
      await page.clock.fastForward(16_000)
    }
    if (returns) state = 'available'
    await expect(page.getByTestId('lobby-mode-casual')).toBeVisible()
    // An exact count also notices a page that keeps reloading: a second request fails where 1 is
    // expected.
    expect(loads).toBe(reloads)
    // Ends the connections whose requests were never answered. `close` alone would let them stay
    // open.
    site.closeAllConnections()
    site.close()
  })
