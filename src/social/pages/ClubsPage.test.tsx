// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Club } from '../clubs/clubsService'
import { ClubsPage } from './ClubsPage'

/**
 * Vitest moves `vi.mock` above the imports, so its factory can only use variables that
 * `vi.hoisted` creates just as early.
 */
const service = vi.hoisted(() => ({
  listClubs: vi.fn(),
  getMyClub: vi.fn(),
  getClub: vi.fn(),
  listClubMembers: vi.fn(),
  createClub: vi.fn(),
  joinClub: vi.fn(),
  leaveClub: vi.fn(),
}))
// Replaces the whole module without keeping the original, so a further runtime function that the
// page imports from it must be added to `service` too.
vi.mock('../clubs/clubsService', () => service)

/**
 * By default an open club with 3 of 50 places taken. `change` is spread last, so it overrides
 * these values.
 */
const club = (slug: string, change: Partial<Club> = {}): Club => ({
  id: slug,
  slug,
  name: slug,
  motto: '',
  emblemSeed: slug,
  languageCode: 'en',
  joinPolicy: 'open',
  memberCount: 3,
  maxMembers: 50,
  ownerAuthUserId: 'ann',
  createdAt: '',
  updatedAt: '',
  ...change,
})
/** Text that players see instead of a technical error message of the backend. */
const FAILURE_TEXT = 'Something went wrong. Please try again.'
/**
 * One club that can be joined, one with 50 of 50 places taken, and one that has places but needs
 * an invitation.
 */
const CLUBS = [club('open'), club('full', { memberCount: 50 }), club('closed', { joinPolicy: 'invite_only' })]

// Sets the default answers again before each test, because a test may leave others behind, such as
// an own club in `getMyClub`. Tests that create, join or leave a club set those mocks themselves.
beforeEach(() => {
  service.listClubs.mockResolvedValue(CLUBS)
  service.getMyClub.mockResolvedValue(null)
  service.getClub.mockImplementation(async (id: string) => CLUBS.find((club) => club.id === id) ?? null)
  service.listClubMembers.mockResolvedValue([])
})
afterEach(cleanup)
const openPage = () => render(<ClubsPage />, { wrapper: MemoryRouter })
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const type = (testId: string, value: string) => fireEvent.change(screen.getByTestId(testId), { target: { value } })

test('only an open club with free places can be joined, the own club can be left, and members cannot create another', async () => {
  // Opens a club, reads the label of its join or leave button, and goes back so that the next call
  // finds the tiles again. The empty roster signals that the details have loaded. Without a button
  // the result is `undefined`.
  const offers = async (slug: string) => {
    fireEvent.click(await screen.findByTestId(`clubs-tile-${slug}`))
    await screen.findByTestId('clubs-roster-empty')
    const action = screen.queryByTestId(/^clubs-detail-(join|leave)$/)?.textContent
    press('clubs-detail-back-to-list')
    return action
  }
  openPage()
  // The calls are awaited one after the other, since they all use the same page.
  expect([await offers('open'), await offers('full'), await offers('closed')]).toEqual([
    'Join Club',
    undefined,
    undefined,
  ])
  // Without this, both rendered pages would be in the document and each test id would be found
  // twice.
  cleanup()
  // `CLUBS[2]` is the club that needs an invitation, so this also shows that the join policy does
  // not prevent leaving.
  service.getMyClub.mockResolvedValue({ ...CLUBS[2], myRole: 'owner' })
  openPage()
  expect([await offers('closed'), await offers('open')]).toEqual(['Leave Club', undefined])
  const create = screen.getByTestId<HTMLButtonElement>('clubs-create-cta')
  expect([create.disabled, create.title]).toEqual([true, 'Leave your current club first'])
})

test('an open club and its tile show new members automatically, even after a failed request', async () => {
  // Must come before rendering, so that the page starts its interval on the fake clock. Timeouts
  // stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  openPage()
  fireEvent.click(await screen.findByTestId('clubs-tile-open'))
  await screen.findByText('3/50 members')
  // Fails one request only; the details on screen must survive it.
  service.getClub.mockRejectedValueOnce(new Error('lost'))
  await act(async () => vi.advanceTimersByTime(10_000))
  expect(screen.getByTestId('clubs-detail-meta-members').textContent).toBe('3/50 members')
  service.getClub.mockResolvedValue(club('open', { memberCount: 4 }))
  // The page has to ask again within these ten seconds. The asynchronous `act` also lets the
  // answer arrive and render.
  await act(async () => vi.advanceTimersByTime(10_000))
  expect(screen.getByTestId('clubs-detail-meta-members').textContent).toBe('4/50 members')
  vi.useRealTimers()
  press('clubs-detail-back-to-list')
  // `listClubs` still answers with 3 members, so the 4 on the tile must come from the updated
  // details.
  expect((await screen.findByTestId('clubs-tile-open')).textContent).toContain('4/50 members')
})

test('ignores the late response to an older search', async () => {
  openPage()
  await screen.findByTestId('clubs-tile-open')
  // The placeholder gives the variable a callable value until the promise below stores its real
  // `resolve` here.
  let resolveFirstRequest = (_clubs: Club[]) => {}
  // Keeps the search for "o" unanswered, while the later one for "ox" gets an empty list at once.
  service.listClubs.mockReturnValueOnce(new Promise((resolve) => (resolveFirstRequest = resolve)))
  type('clubs-search-input', 'o')
  service.listClubs.mockResolvedValueOnce([])
  type('clubs-search-input', 'ox')
  await screen.findByTestId('clubs-empty')
  // The older answer arrives last and must not bring the tiles back.
  await act(async () => resolveFirstRequest(CLUBS))
  expect(screen.queryByTestId('clubs-tile-open')).toBeNull()
})

test('the form keeps its text if creating the club fails, and the name determines the emblem', async () => {
  service.createClub.mockRejectedValue(new Error('Out of order'))
  openPage()
  await screen.findByTestId('clubs-tile-open')
  press('clubs-create-cta')
  // Four characters, but only two without the spaces: too short, so the length is judged after
  // trimming.
  type('clubs-create-name-input', ' ab ')
  expect(screen.getByTestId<HTMLButtonElement>('clubs-create-submit').disabled).toBe(true)
  type('clubs-create-name-input', ' Gold Fort ')
  press('clubs-create-submit')
  expect((await screen.findByText(FAILURE_TEXT)).textContent).toBeTruthy()
  // The service gets the trimmed name, also as the emblem's seed, while the input keeps its
  // spaces, as checked below.
  expect(service.createClub.mock.lastCall?.[0]).toMatchObject({ name: 'Gold Fort', emblemSeed: 'Gold Fort' })
  press('clubs-create-cancel')
  press('clubs-create-cta')
  expect(screen.getByTestId<HTMLInputElement>('clubs-create-name-input').value).toBe(' Gold Fort ')
  expect(screen.queryByText(FAILURE_TEXT)).toBeNull()
})

test('creating, joining or leaving a club is detected even if the response is lost', async () => {
  const networkError = new Error('Failed to fetch')
  // Sets which club the backend reports as the player's own; `null` passes through and means none.
  const isIn = (slug: string | null) =>
    service.getMyClub.mockResolvedValue(slug && { ...club(slug), name: slug, myRole: 'member' })
  // Imitates a request that took effect although its answer was lost: the membership changes
  // first, then the call fails. The argument is the slug of the club the player is in afterwards,
  // or `null`.
  const loseResponse = (userId: string | null) => async () => {
    isIn(userId)
    throw networkError
  }
  service.joinClub.mockImplementation(loseResponse('open'))
  service.leaveClub.mockImplementation(loseResponse(null))
  // The new club is called "full" because `getClub` can find that one in `CLUBS`.
  service.createClub.mockImplementation(loseResponse('full'))
  openPage()
  fireEvent.click(await screen.findByTestId('clubs-tile-open'))
  fireEvent.click(await screen.findByTestId('clubs-detail-join'))
  const leave = await screen.findByTestId<HTMLButtonElement>('clubs-detail-leave')
  expect(leave.disabled, 'a repeated tap on "Join Club" does not leave the club').toBe(true)
  // `waitFor` gives up after one second by default, and the button may stay locked for longer.
  await waitFor(() => expect(leave.disabled).toBe(false), { timeout: 5000 })
  fireEvent.click(leave)
  await screen.findByTestId('clubs-tile-open')
  press('clubs-create-cta')
  type('clubs-create-name-input', 'full')
  press('clubs-create-submit')
  expect((await screen.findByTestId('clubs-detail-name')).textContent).toBe('full')
  expect(await screen.findByTestId('clubs-detail-leave')).toBeTruthy()
})

test('a club that could not be loaded opens after Retry', async () => {
  // Only the first request fails, so Retry gets the default answer.
  service.getClub.mockRejectedValueOnce(new Error('no answer'))
  openPage()
  fireEvent.click(await screen.findByTestId('clubs-tile-open'))
  expect((await screen.findByTestId('clubs-detail-error')).textContent).toContain(FAILURE_TEXT)
  press('clubs-detail-error-retry')
  expect((await screen.findByTestId('clubs-detail-name')).textContent).toBe('open')
})
