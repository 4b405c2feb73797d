/*
 * Takes two signed-in players through the life of one club, from founding and joining to leaving.
 * Both pages work on the same club, so the order matters: it must exist before the search, and the
 * founder leaves while the other player is still a member.
 */
import { type Browser, expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

/**
 * Each player gets a browser context of their own, because pages in one context would share the
 * sign-in.
 */
async function openPlayer(browser: Browser, name: string) {
  const page = await (await browser.newContext({ viewport: { width: 844, height: 390 } })).newPage()
  await page.addInitScript(returningPlayer)
  const { email, userId } = await newAccount(page, name)
  await signIn(page, email)
  await page.goto('/clubs')
  return { page, userId }
}

test('one player founds a club, another one finds, joins and leaves it, and the founder can leave, too', async ({
  browser,
}) => {
  const [{ page: ann }, { page: bob, userId: bobId }] = await Promise.all([
    openPlayer(browser, 'annika'),
    openPlayer(browser, 'bobby'),
  ])
  // A random name keeps the search from finding a club of another run.
  const name = `Club ${Math.random().toString(36).slice(2)}`
  await ann.getByTestId('clubs-create-cta').click()
  await ann.getByTestId('clubs-create-name-input').fill(name)
  await ann.getByTestId('clubs-create-submit').click()
  await expect(ann.getByTestId('clubs-detail-name')).toHaveText(name)
  await ann.goBack()
  await expect(ann.getByTestId('clubs-root'), 'back leads to the overview, past the form').toHaveAttribute(
    'data-view',
    'overview',
  )
  await ann.getByTestId('clubs-myclub-open').click()

  await bob.getByTestId('clubs-search-input').fill(name)
  await bob.getByRole('button', { name }).click()
  await bob.getByTestId('clubs-detail-join').click()
  await expect(bob.getByTestId(`clubs-roster-${bobId}`)).toContainText('Bobby')
  await expect(bob.getByTestId('clubs-detail-meta-members')).toHaveText('2/50 members')

  await ann.getByTestId('clubs-detail-leave').click()
  // The button can be used again only once she belongs to no club.
  await expect(ann.getByTestId('clubs-create-cta')).toBeEnabled()

  await bob.getByTestId('clubs-detail-leave').click()
  await expect(bob.getByTestId('clubs-root')).toHaveAttribute('data-view', 'overview')
  await expect(bob.getByTestId('clubs-myclub-row')).toBeHidden()
  // Opens the form without sending it: Back must lead to the overview from here, too.
  await bob.getByTestId('clubs-create-cta').click()
  await bob.goBack()
  await expect(bob.getByTestId('clubs-root')).toHaveAttribute('data-view', 'overview')
})
