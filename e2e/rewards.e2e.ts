/*
 * Checks that a match reward reaches the wallet exactly once when the connection fails. One test
 * plays a match and loses the response to a payment that the server has made; the other closes the
 * page while no request has got through. Both read the balance before and after and compare the
 * difference. The wallet is read on the profile page, so each reading leaves the page that was
 * open.
 */
import { expect, type Page } from '@playwright/test'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

/** Settings for a match that runs without any input. All delays are short. */
const MATCH = { clockScale: 0.02, begin: LAST_HAND_SETTINGS }

/**
 * Turns “1,250” into 1250. A missing text becomes NaN, which equals no expected balance.
 */
const parseNumber = (text: string | null) => Number(text?.replace(/,/g, ''))

async function walletOf(page: Page) {
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-stats').click()
  await expect(page.getByTestId('wallet-card-durability')).toHaveText('Wallet saved to your account')
  // `textContent` does not wait for a value to change, so the wallet must already show that it is
  // saved to the account.
  const value = async (currency: string) => parseNumber(await page.getByTestId(`wallet-card-${currency}`).textContent())
  return { coins: await value('coins'), xp: await value('xp') }
}

/** Opens the wallet again until it has a balance. Each attempt loads a page, which takes long on a busy machine. */
const expectBalance = (page: Page, currency: 'coins' | 'xp', balance: number) =>
  expect(async () => expect((await walletOf(page))[currency]).toBe(balance)).toPass()

test('a reward whose response was lost is paid once after reconnecting', async ({ page }) => {
  await page.addInitScript(returningPlayer, MATCH)
  await signIn(page, (await newAccount(page, 'rewarded')).email)
  const before = await walletOf(page)

  // The connection fails after the server has paid the reward, but before the page gets the response.
  const rewardRequests: string[] = []
  let earnedCoins = 0
  let isConnected = true
  await page.route('**/backend/**', async (route) => {
    if (route.request().url().includes('/rpc/grant_match_reward_')) {
      rewardRequests.push(route.request().postDataJSON().p_match_id)
      if (rewardRequests.length === 1) {
        // Set before the request is forwarded, so anything the page sends meanwhile fails as well.
        // `route.fetch` still reaches the server, which pays, and the code then falls through to
        // `abort`, so the page never sees the answer.
        isConnected = false
        const response = await (await route.fetch()).json()
        earnedCoins = response[0].coins_awarded
      }
    }
    return isConnected ? route.continue() : route.abort('internetdisconnected')
  })
  await page.goto('/game')
  await page.waitForURL('**/match-summary', { timeout: 240_000 })
  await expect(page.getByTestId('ms-earnings-note')).toContainText('Your reward is safe')

  isConnected = true
  const reward = page.getByTestId('scorecard-reward-chip')
  // The page has to ask again by itself. This reason shows that the server recognised the match
  // instead of paying a second time.
  await expect(reward).toHaveAttribute('data-reason', 'ALREADY_GRANTED', { timeout: 90_000 })
  // With a reward of zero, the comparison of the balances below would prove nothing.
  expect(earnedCoins).toBeGreaterThan(0)
  await expect(page.getByTestId('scorecard-reward-coins')).toHaveText(`+${earnedCoins}`)
  for (const visit of ['first', 'reloaded'])
    expect((await walletOf(page)).coins, `${visit} visit`).toBe(before.coins + earnedCoins)
  // Every attempt must send the same match id, because a new id would look like another match to
  // be paid.
  expect(new Set(rewardRequests).size, 'one match').toBe(1)

  const progress = await page.evaluate(() => JSON.parse(localStorage.getItem('velmora304.progression.v1') ?? '{}'))
  expect(progress).toMatchObject({ completedMatches: 1, dailyMissionProgress: { completedMatches: 1 } })
  const { xp } = await walletOf(page)
  expect(progress.xp).toBe(xp)

  await page.goto('/progression?focus=missions')
  await page.getByTestId('progression-mission-claim-complete_one_match').click()
  await expect(page.getByTestId('progression-mission-complete_one_match')).toHaveAttribute('data-state', 'claimed')
  // The mission promises 100 XP.
  await expectBalance(page, 'xp', xp + 100)
})

test('a reward that was still pending when the page was closed is paid on the next visit', async ({
  page,
  context,
}) => {
  await page.addInitScript(returningPlayer, MATCH)
  const { email, userId } = await newAccount(page, 'rewarded')
  await signIn(page, email)
  const before = await walletOf(page)
  const reward = { mode: 'quickplay', outcome: 'win', matchType: 'completed', handsPlayed: 6 }
  const lifelines = { A: 4, B: 0 }
  const seatNames = { P1: 'You', P2: 'Pavi', P3: 'Sabe', P4: 'Quin' }
  const match = { matchId: crypto.randomUUID(), mode: 'quick', userId, reward, lifelines, seatNames, hands: [] }
  const log = JSON.stringify({ ...match, durationMs: 900_000 })
  // Needs a page of the app's origin, which `walletOf` has left open. The summary then finds a
  // finished match without one being played.
  await page.evaluate((text) => sessionStorage.setItem('velmora304.matchStory.v1', text), log)
  // The route belongs to this page only, so the page of the next visit is connected.
  await page.route('**/rpc/grant_match_reward_*', (route) => route.abort('internetdisconnected'))
  await page.goto('/match-summary')
  await expect(page.getByTestId('ms-earnings-note')).toContainText('Your reward is safe')
  // sessionStorage ends with the page, so the next visit cannot find the match there. The note
  // above must appear first, as it tells that the reward is kept.
  await page.close()

  const nextVisit = await context.newPage()
  await nextVisit.addInitScript(returningPlayer, MATCH)
  await expectBalance(nextVisit, 'coins', before.coins + 150)
})
