// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { EVENT_CALENDAR } from '../calendar/eventCalendar'
import type { EventMatchRow } from './bracketRows'
import { LiveBracketPanel } from './LiveBracketPanel'
import { LIVE_BRACKET_INITIAL_STATE, type LiveBracketState } from './liveBracketState'

/**
 * Vitest moves `vi.mock` above the imports, so the values that its factories use must be created
 * in `vi.hoisted`. The default is a signed-out visitor.
 */
const authState = vi.hoisted(() => vi.fn((): { user: { id: string } | null } => ({ user: null })))
vi.mock('../../accounts/session/useAuth', () => ({ useAuth: authState }))
/**
 * Stands in for the live hook: it returns the state that a test sets and records which bracket the
 * panel asked for.
 */
const live = vi.hoisted(() => ({ asked: vi.fn() }))
vi.mock('./useLiveBracket', () => ({ useLiveBracket: live.asked }))
/**
 * The rpc below reads `data` when it is called, so a test can assign its profiles before it
 * renders. The empty list means that no name is known.
 */
const profiles = vi.hoisted(() => ({ data: [] as object[] }))
// Keeps the rest of the real module and replaces just the access to the backend.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({ rpc: async () => ({ ...profiles, error: null }) }),
}))
afterEach(cleanup)

const phase = { event_slug: 'grand-opening', phase_key: 'cup' }
/**
 * The second pair wins 11 to 4. The first pair has no partner, so the tests also cover how a
 * missing player is shown.
 */
const matchOf = (id: string, round_index: number): EventMatchRow => ({
  ...phase,
  id,
  round_index,
  match_index: 0,
  status: 'completed',
  winner_pair: 'p2',
  p1_user_id: 'a1b2c3d4e5f6',
  p1_partner_user_id: null,
  p2_user_id: 'b1b2c3d4e5f6',
  p2_partner_user_id: 'c1b2c3d4e5f6',
  score_data: { p1Points: 4, p2Points: 11 },
})
const bracket = { ...phase, participant_count: 16, total_rounds: 3, status: 'live' }

/**
 * Returns the panel's status and its whole text as one string, so that one pattern can check both.
 * Fields that a test leaves out come from the initial state.
 */
function renderPanel(state: Partial<LiveBracketState>, currentPhaseKey: string | null = 'open', hasPaid = false) {
  live.asked.mockReturnValue({ ...LIVE_BRACKET_INITIAL_STATE, ...state })
  render(<LiveBracketPanel event={EVENT_CALENDAR[0]!} currentPhaseKey={currentPhaseKey} hasPaid={hasPaid} />)
  const { textContent, dataset } = screen.getByTestId('live-bracket-panel')
  return `${dataset.liveStatus}: ${textContent}`
}

// `textContent` joins neighbouring elements without a space, so "Final Tablewaiting" is the title
// followed by the pill. The phase null means that the event is over, and the title then loses the
// word "Live". The phase `open` gives the title of the cup.
test.each([
  [{}, null, /^idle: Final Tablewaiting/],
  [{ status: 'subscribed' }, null, /^no-bracket: Final Tableno resultNo result of this event/],
  [{ status: 'loading' }, 'final', /^loading: Live Final Tablewaiting/],
  [{ status: 'error' }, 'open', /^error: Live Cup Bracketlive updates unavailableCouldn't load/],
  [{ status: 'subscribed' }, 'open', /^no-bracket: Live Cup Bracketnot yet seeded/],
  [{ status: 'polling', bracket }, 'cup', /^polling: Live Cup Bracketpolling16 entrants·3 rounds·status live$/],
] as const)('state %j in phase %s', (state, phaseKey, text) => expect(renderPanel(state, phaseKey)).toMatch(text))

test('only players who had paid see that a cup was cancelled', () => {
  const state = { status: 'subscribed', bracket: { ...bracket, status: 'cancelled' } } as const
  expect(renderPanel(state, null)).toMatch(/Final TableclosedThis cup was not played/)
  // The first panel has to go before the second render, because `getByTestId` fails when it finds
  // two.
  cleanup()
  expect(renderPanel(state, null, true)).toMatch(/Final TablecancelledThis event was cancelled/)
})

test('a bracket shows its rounds, the winners, the five best players and the player’s own rank', async () => {
  // Seven players with scores from 10 down to 4. The first has no rank, to check the dash that
  // replaces it.
  const leaderboard = Array.from({ length: 7 }, (_, index) => ({
    ...phase,
    user_id: `player-${index}`,
    rank: index === 0 ? null : index + 1,
    score: 10 - index,
    matches_won: 3,
    matches_played: 5,
  }))
  // The player's own row is the eighth, outside the best five, so it is shown as an additional
  // sixth place.
  const ownRow = { ...phase, user_id: 'b1b2c3d4e5f6', rank: 8, score: 1, matches_won: 0, matches_played: 1 }
  leaderboard.push(ownRow)
  authState.mockReturnValue({ user: { id: ownRow.user_id } })
  // The matches are in rounds 0 and 2. The headings must be "Round 1" and "Round 3", with no empty
  // column for the round between them.
  renderPanel({ status: 'subscribed', bracket, matches: [matchOf('first', 0), matchOf('third', 2)], leaderboard })
  expect(live.asked).toHaveBeenLastCalledWith({ eventSlug: 'grand-opening', phaseKey: 'cup' })
  expect(
    within(screen.getByTestId('lbp-rounds'))
      .getAllByRole('heading')
      .map((row) => row.textContent),
  ).toEqual(['Round 1', 'Round 3'])
  // The points follow the names without a space: "—4" is the dash for the missing partner and 4
  // points. The ellipsis stands for a name that is still being loaded.
  expect(screen.getByTestId('lbp-match-third-p1').textContent, 'before names are known').toBe('… / —4')
  await waitFor(() => expect(screen.getByTestId('lbp-match-third-p1').textContent).toBe('a1b2c3d4 / —4'))
  // Reads as the winner's star, the player, the partner's id cut to eight characters (c1b2c3d4)
  // and 11 points.
  expect(screen.getByTestId('lbp-match-third-p2').textContent).toBe('★ You / c1b2c3d411')
  const places = within(screen.getByTestId('lbp-leaderboard')).getAllByRole('listitem')
  // Rank "—", the name "player-0", 10 points, 3 wins, and 5 − 3 = 2 losses.
  expect([places.length, places[0]?.textContent]).toEqual([6, '#—player-010 pts3W · 2L'])
  expect(places.at(-1)?.textContent).toBe('#8You1 pts0W · 1L')
})

// The first round has a single match and shows no title. The second has two matches with different
// titles, so both are named.
test('the last phase distinguishes the final from the match for third place', () => {
  const ofFinal = (id: string, round: number, place: number) => ({
    ...matchOf(id, round),
    phase_key: 'final',
    match_index: place,
  })
  renderPanel(
    { status: 'subscribed', bracket, matches: [ofFinal('a', 0, 0), ofFinal('b', 1, 0), ofFinal('c', 1, 1)] },
    'final',
  )
  // The parent of the status is the paragraph that also holds the title, so its text shows whether
  // a title was added.
  expect(screen.getAllByText('completed').map((status) => status.parentElement?.textContent)).toEqual([
    'completed',
    'Final · completed',
    'Match for 3rd place · completed',
  ])
})

test('the bracket shows the players’ names, or the start of the id if the name is unknown', async () => {
  profiles.data = [{ auth_user_id: 'd1b2c3d4e5f6', display_name: 'Priya' }]
  authState.mockReturnValue({ user: { id: 'b1b2c3d4e5f6' } })
  renderPanel({
    status: 'subscribed',
    bracket,
    matches: [{ ...matchOf('first', 0), p2_partner_user_id: 'd1b2c3d4e5f6' }],
  })
  // The names arrive after the first render, so the test waits for this one before it checks the
  // fallback for the unknown id.
  await screen.findByText(/You \/ Priya/)
  expect(screen.getByTestId('lbp-match-first-p1').textContent).toBe('a1b2c3d4 / —4')
})
