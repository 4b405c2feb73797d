// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MatchesSection } from '../profile/MatchesSection'
import { PlayerIdentityHero } from '../profile/PlayerIdentityHero'
import { PlayerProfileSheet } from '../profile/PlayerProfileSheet'
import { StatsSection } from '../profile/StatsSection'
import { getUnlockedAchievementIds } from './achievements'
import { incrementCareerStat } from './careerStats'

/**
 * Mutable state that the mocks below read at call time, so a test changes the session or the
 * network by assigning a field. It goes through `vi.hoisted` because `vi.mock` factories are moved
 * above the imports and could not use an ordinary constant declared here.
 */
const player = vi.hoisted(() => ({
  id: '',
  isOnline: true,
  isGuest: false,
  isSessionOpen: true,
  isCareerTold: true,
  reportedHands: 0,
}))
vi.mock('../session/authStore', () => {
  const getSnapshot = () => {
    if (!player.isSessionOpen) return { status: 'loading', user: null }
    return player.isGuest ? { status: 'anonymous', user: null } : { status: 'authenticated', user: player }
  }
  // `subscribe` never notifies, so a component sees a changed `player` only when it renders again
  // for another reason.
  return { authStore: { getSnapshot, subscribe: () => () => {} }, onSignOut: () => {} }
})
vi.mock('../session/useAuth', async () => {
  const { authStore } = await import('../session/authStore')
  return { useAuth: authStore.getSnapshot }
})
/**
 * The first row belongs to the other game, and its 99s would show up if a page picked the wrong
 * row. Its 99 hands are also the number that the device has to exceed before it reports its own.
 */
const career = [
  { game: 'kestani29', matches_played: 99, matches_won: 99, hands_played: 99 },
  { game: 'velmora304', matches_played: 12, matches_won: 3, hands_played: 90 },
]
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string, args: { p_hands?: number }) => {
      // Calls without `p_hands` keep the last reported number, so a later request cannot erase
      // what a test waits for.
      player.reportedHands = args.p_hands ?? player.reportedHands
      if (!player.isOnline) return { data: null, error: { message: 'Failed to fetch' } }
      // Fails the career request alone, while other procedures still answer. A test can thus have
      // a signed-in player whose totals stay unknown.
      if (name === 'get_my_career_v1' && !player.isCareerTold) return { data: null, error: { message: 'Later' } }
      return { data: name === 'get_my_career_v1' ? career : { xp_total: 5 }, error: null }
    },
  }),
}))

const seat = {
  seatId: 'P1',
  displayName: 'Ana',
  avatarUrl: null,
  initial: 'A',
  team: 'A',
  botTier: null,
  isDealer: false,
  isLeader: false,
  isLocalPlayer: true,
  isBot: false,
} as const
const texts = { emptyText: 'No matches yet.', guest: '' }
const testIds = { heading: 'heading', matches: 'matches', ghosts: 'ghosts' }

let visits = 0
// The module under test remembers the last fetch for 15 seconds per user id. A new id for each
// test forces a new request, which clearing the storage alone would not do. `isGuest` is not reset
// here, so a test that sets it must also set it back.
beforeEach(() => {
  localStorage.clear()
  player.id = `ana ${++visits}`
  Object.assign(player, { isOnline: true, isSessionOpen: true, isCareerTold: true })
})
// Pages left over from an earlier test would make `getByTestId` find several matches and throw.
afterEach(cleanup)

// The account has 12 matches and 3 wins. With 1 match on the device, 12 is higher, so the
// account's numbers are shown: 3 of 12 is 25%. With 20 on the device, 12 is not higher, so the
// device's 20 matches and 0 wins are shown.
test.each([
  { here: 1, shown: '12', won: '3', glance: 'Wins3Matches12Win Rate25%' },
  { here: 20, shown: '20', won: '0', glance: 'Wins0Tricks2Win Rate0%' },
])('with $here matches here and 12 in the account, all pages show $shown', async ({ here, shown, won, glance }) => {
  incrementCareerStat('matchesPlayed', here)
  incrementCareerStat('tricksWon', 2)
  render(
    <>
      <PlayerIdentityHero displayName="Ana" level={1} xpProgress01={0} avatarUrl={null} />
      <StatsSection economyEnabled={false} progress={null} wallet={null} />
      <MatchesSection isGuest={false} copy={texts} testIds={testIds} />
      <PlayerProfileSheet seat={{ ...seat, authUserId: player.id }} onClose={() => {}} />
    </>,
  )
  const playedCount = await screen.findByTestId('player-profile-peek-played')
  // The element can appear before the response arrives, so its text is polled instead of being
  // checked once.
  await vi.waitFor(() => expect(playedCount.textContent).toContain(shown))
  expect(screen.getByTestId('player-profile-peek-won').textContent).toContain(won)
  expect(screen.getByTestId('profile-stats-panel').textContent).toContain(`${shown}${won} won`)
  expect(
    screen.getByTestId('player-identity-hero-stats').textContent,
    'tricks are hidden with matches of other devices',
  ).toBe(glance)
  const list = screen.getByTestId('profile-matches-empty').textContent
  // The achievements for the first hand and the first win are unlocked.
  await vi.waitFor(() => expect(getUnlockedAchievementIds().size).toBe(2))
  expect(list).toContain(here < 12 ? 'Your 12 matches were played on another device' : 'No matches yet')
})

test('matches played as a guest are added to those of the account that the guest created', async () => {
  // The device ends up with 3 + 10 = 13 matches, 3 of them as a guest, and 1 + 2 = 3 wins, 1 of
  // them as a guest. The account's 12 plus the 3 guest matches make 15, which exceeds 13, so the
  // account's side is used: 15 matches and 3 + 1 = 4 wins. The panel's text joins both to "154
  // won".
  player.isGuest = true
  for (const field of ['matchesPlayed', 'matchesPlayed', 'matchesPlayed', 'matchesWon'] as const)
    incrementCareerStat(field)
  player.isGuest = false
  // Ten of the account's matches were played on this device, two on another one.
  incrementCareerStat('matchesPlayed', 10)
  incrementCareerStat('matchesWon', 2)
  render(<StatsSection economyEnabled={false} progress={null} wallet={null} />)
  await vi.waitFor(() => expect(screen.getByTestId('profile-stats-panel').textContent).toContain('154 won'))
})

test('hands of 29 that only this device knows are reported, so that the level is the same on other devices', async () => {
  // The device counts 105 hands in total. The 5 guest hands are subtracted before reporting, so
  // 100 is compared with the account's 99 and sent.
  player.isGuest = true
  incrementCareerStat('handsPlayed', 5, 'kestani29')
  player.isGuest = false
  incrementCareerStat('handsPlayed', 100, 'kestani29')
  render(<StatsSection economyEnabled={false} progress={null} wallet={null} />)
  await vi.waitFor(() => expect(player.reportedHands).toBe(100))
})

test('until the account’s totals are loaded, the page does not say that there are no matches', async () => {
  player.isOnline = false
  render(<StatsSection economyEnabled={false} progress={null} wallet={null} />)
  // Gives the failing request time to finish, so that the checks cover the state after the failure
  // and not just the first render.
  await new Promise((resolve) => setTimeout(resolve, 20))
  const panel = screen.getByTestId('profile-stats-panel').textContent
  expect(panel).toContain('Matches—')
  expect(panel).not.toContain('No matches yet')
  render(<MatchesSection isGuest={false} copy={texts} testIds={testIds} />)
  expect(screen.getByTestId('profile-matches-empty').textContent).not.toContain('No matches yet')
})

test('the player’s own profile at a table shows no numbers until the account’s totals are loaded', async () => {
  // A session that is still loading has to give the loading body. Once it is open, the failing
  // career request keeps the totals unknown, which has to give a dash instead of a zero.
  Object.assign(player, { isSessionOpen: false, isCareerTold: false })
  const sheet = () => <PlayerProfileSheet seat={{ ...seat, authUserId: player.id }} onClose={() => {}} />
  const { rerender } = render(sheet())
  expect(screen.getByTestId('player-profile-peek-body-loading')).toBeTruthy()
  player.isSessionOpen = true
  rerender(sheet())
  expect((await screen.findByTestId('player-profile-peek-played')).textContent).toContain('—')
})
