// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { createMemoryRouter, MemoryRouter, RouterProvider } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { UNKNOWN_WALLET, type WalletSnapshot } from '../../economy/wallet/walletSnapshot'
import {
  type KestaniHandRecord,
  type KestaniMatchSummaryEnvelope,
  stageKestaniMatchSummary,
} from '../handOff/matchSummary'
import { buildKestaniSummary } from '../summary/buildKestaniSummary'
import { KestaniRewardCard } from '../summary/KestaniRewardCard'
import { KestaniMatchSummaryPage } from './KestaniMatchSummaryPage'

afterEach(cleanup)

const hand = (handNumber: number, winnerTeam: 'A' | 'B'): KestaniHandRecord => ({
  n: handNumber,
  winnerTeam,
  bidder: 'Prodip',
  bid: 16,
  trumpSuit: '♥',
  trumpRevealed: handNumber > 1,
  meta: 'Made with 16 of 29 points',
  capturedA: 13,
  capturedB: 16,
})

const WON_MATCH: KestaniMatchSummaryEnvelope = {
  outcome: 'win',
  teamA: { name: 'Team A', players: ['You', 'Shraboni'], score: 3 },
  teamB: { name: 'Team B', players: ['Nirjhor', 'Prodip'], score: 0 },
  hands: [hand(1, 'A'), hand(2, 'B'), hand(3, 'A')],
  mvp: { player: 'You', team: 'A', pointsCaptured: 31, bidsWon: 1 },
  finalLifePoints: { A: 4, B: 0 },
  matchId: null,
}

const openPage = () =>
  render(
    <StrictMode>
      <MemoryRouter>
        <KestaniMatchSummaryPage />
      </MemoryRouter>
    </StrictMode>,
  )

it('shows a match once, with the hands that each team won; the next visit shows no match', () => {
  stageKestaniMatchSummary(WON_MATCH)
  const { unmount } = openPage()
  expect(screen.getByTestId('kestani29-ms-winner').textContent).toMatch(
    /3 hands.*Victory.*You won: their last lifelines went in hand 3, when Prodip’s 16 was defeated\./,
  )
  expect(buildKestaniSummary(WON_MATCH).teams).toMatchObject({ A: { score: 2 }, B: { score: 1 } })
  const rows = [...screen.getByTestId('kestani29-ms-hands').children]
  expect(rows.map((row) => row.textContent?.includes('Trump ♥ hidden'))).toEqual([true, false, false])
  // Guests cannot earn coins, so no reward is shown.
  expect(screen.queryByTestId('kestani29-ms-reward-card')).toBeNull()
  unmount()
  openPage()
  expect(screen.queryByTestId('kestani29-ms-zero')).not.toBeNull()
})

it.each([
  ['pps-back', '/kestani29/lobby'],
  ['kestani29-ms-cta-lobby', '/kestani29/lobby'],
  ['kestani29-ms-cta-home', '/kestani29'],
])('after %s, Back skips the summary page', async (wayBack, path) => {
  stageKestaniMatchSummary(WON_MATCH)
  const routes = [
    { path: '/kestani29/match-summary', element: <KestaniMatchSummaryPage /> },
    { path: '*', element: null },
  ]
  const router = createMemoryRouter(routes, { initialEntries: ['/friends', '/kestani29/match-summary'] })
  render(<RouterProvider router={router} />)
  fireEvent.click(screen.getByTestId(wayBack))
  expect(router.state.location.pathname).toBe(path)
  await act(() => router.navigate(-1))
  expect(router.state.location.pathname).toBe('/friends')
})

it.each([
  { outcome: 'loss', players: ['You'], heading: 'Defeat' },
  { outcome: 'draw', players: ['You'], heading: 'Victory' },
  { outcome: 'draw', players: ['Nirjhor'], heading: 'Defeat' },
] as const)('shows the heading for a $outcome of $players', ({ outcome, players, heading }) => {
  const teamA = { ...WON_MATCH.teamA, players, score: 0 }
  expect(buildKestaniSummary({ ...WON_MATCH, outcome, teamA })).toMatchObject({ heading, winner: 'A' })
})

const WALLET: WalletSnapshot = { ...UNKNOWN_WALLET, wallet: { ...UNKNOWN_WALLET.wallet, coins: 2150 }, updatedAtMs: 1 }
const rewardReply = (coinsAwarded: number) => ({
  matchId: 'm',
  reasonCode: 'GRANTED',
  coinsAwarded,
  xpAwarded: 0,
  trophiesDelta: 0,
  coinsBalance: 0,
  xpTotal: 0,
  trophiesBalance: 0,
  awardedAt: null,
})

it.each<{ reward: MatchRewardState; coins: string; isPaid: boolean; news?: string }>([
  { reward: { kind: 'granted', snapshot: rewardReply(150) }, coins: '+150', isPaid: true },
  { reward: { kind: 'already', snapshot: rewardReply(0) }, coins: '+0', isPaid: false, news: 'earned no reward' },
  { reward: { kind: 'loading' }, coins: '+150', isPaid: false, news: 'Counting your reward' },
  { reward: { kind: 'error', errorMessage: '' }, coins: '+150', isPaid: false, news: 'as soon as the connection' },
  {
    reward: { kind: 'ineligible', reason: 'DAILY_LIMIT' },
    coins: '+0',
    isPaid: false,
    news: 'This one is paid tomorrow',
  },
])('never shows unpaid coins as paid: $reward.kind $coins', ({ reward, coins, isPaid, news = '' }) => {
  render(<KestaniRewardCard reward={reward} wallet={WALLET} isWon />)
  expect(screen.getByTestId('kestani29-ms-reward-coins').textContent).toBe(coins)
  expect(screen.getByTestId('kestani29-ms-reward-card').dataset.reward).toBe(isPaid ? 'paid' : 'unpaid')
  expect(screen.queryByTestId('kestani29-ms-reward-news')?.textContent ?? '').toContain(news)
  expect(screen.getByTestId('kestani29-ms-reward-balance').textContent).toBe('2,150')
})
