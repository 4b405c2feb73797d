// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { FriendsHub } from './FriendsHub'
import { PlayerRows } from './PlayerRows'
import { RowButton } from './RowButton'
import { useFriendLists } from './useFriendLists'

const NAMES = ['Ann', 'Bea', 'Cem']
const ANSWER_MS = 700

const service = vi.hoisted(() => ({ friends: [] as string[], requests: [] as string[] }))
vi.mock('./friendsService', async (original) => {
  const respond = (names: string[]) => async (requestId: string) => {
    await new Promise((resolve) => setTimeout(resolve, ANSWER_MS))
    names.splice(names.indexOf(requestId), 1)
  }
  return {
    ...(await original<object>()),
    unfriend: respond(service.friends),
    declineFriendRequest: respond(service.requests),
    listFriends: async () =>
      service.friends.map((name) => ({ requestId: name, otherUserId: name, otherDisplayName: name })),
    listIncomingRequests: async () =>
      service.requests.map((name) => ({ requestId: name, fromUserId: name, fromDisplayName: name })),
    listOutgoingRequests: async () => [],
    searchPlayers: async () => [{ authUserId: 'dee', displayName: 'Dee', avatarUrl: null }],
  }
})
vi.mock('./subscribeToFriendRequests', () => ({ subscribeToFriendRequests: () => () => {} }))

const Page = () => <FriendsHub friendLists={useFriendLists('me')} referral={null} playerName="Me" />
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  for (const names of [service.friends, service.requests]) names.splice(0, names.length, ...NAMES)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('the searched name stays after a look at another tab, and is searched again', async () => {
  render(
    <MemoryRouter>
      <Page />
    </MemoryRouter>,
  )
  fireEvent.click(screen.getByTestId('friends-tab-invite'))
  fireEvent.change(screen.getByTestId('friends-search-input'), { target: { value: 'dee' } })
  fireEvent.click(screen.getByTestId('friends-tab-friends'))
  fireEvent.click(screen.getByTestId('friends-tab-invite'))
  expect(screen.getByTestId<HTMLInputElement>('friends-search-input').value).toBe('dee')
  await wait(500)
  expect(screen.getByText('Dee')).toBeTruthy()
})

test.each([
  ['Remove', 'friends', service.friends, 300],
  ['Remove', 'friends', service.friends, 600],
  ['Decline', 'requests', service.requests, 300],
])('who taps "%s" again and again on a slow connection loses only one player', async (button, tab, names, pauseMs) => {
  render(
    <MemoryRouter>
      <Page />
    </MemoryRouter>,
  )
  await wait(0)
  fireEvent.click(screen.getByTestId(`friends-tab-${tab}`))
  // The first row moves up when the answer arrives.
  const tapFirstRow = () => fireEvent.click(screen.getAllByRole('button', { name: button })[0] as HTMLElement)
  for (let elapsedMs = 0; elapsedMs < 1500; elapsedMs += 10) {
    if (elapsedMs % pauseMs === 0) tapFirstRow()
    await wait(10)
  }
  await wait(ANSWER_MS)
  expect(names).toEqual(['Bea', 'Cem'])
  tapFirstRow()
  await wait(ANSWER_MS)
  expect(names).toEqual(['Cem'])
})

test('who answers one request after the other can tap the next one half a second after a row has gone', async () => {
  render(
    <MemoryRouter>
      <Page />
    </MemoryRouter>,
  )
  await wait(0)
  fireEvent.click(screen.getByTestId('friends-tab-requests'))
  for (const _ of NAMES) {
    fireEvent.click(screen.getAllByRole('button', { name: 'Decline' })[0] as HTMLElement)
    await wait(ANSWER_MS)
    await wait(500)
  }
  expect(service.requests).toEqual([])
})

const friendRows = (names: string[], onPress: (name: string) => void, busyName?: string) => (
  <PlayerRows label="Friends" testId="friends">
    {names.map((name) => (
      <li key={name}>
        <RowButton busy={name === busyName} onClick={() => onPress(name)}>
          {name}
        </RowButton>
      </li>
    ))}
  </PlayerRows>
)

test('a friend who has just come online, and moved up, can be invited half a second later', async () => {
  const invited: string[] = []
  const rows = (names: string[]) => friendRows(names, (name) => invited.push(name))
  const { rerender } = render(rows(['Ann', 'Zoe']))
  rerender(rows(['Zoe', 'Ann']))
  const tapZoe = () => fireEvent.click(screen.getByText('Zoe'))
  // This tap was aimed at Ann.
  tapZoe()
  await wait(500)
  tapZoe()
  expect(invited).toEqual(['Zoe'])
})

test('who taps a busy button again and again is protected although another row has just gone, too', async () => {
  const removed: string[] = []
  const rows = (names: string[]) => friendRows(names, (name) => removed.push(name), 'Ann')
  const { rerender } = render(rows(['Ann', 'Bea', 'Cem']))
  fireEvent.click(screen.getByText('Ann'))
  await wait(300)
  rerender(rows(['Ann', 'Bea']))
  await wait(300)
  fireEvent.click(screen.getByText('Ann'))
  await wait(200)
  rerender(rows(['Bea']))
  await wait(500)
  fireEvent.click(screen.getByText('Bea'))
  expect(removed).toEqual([])
  await wait(600)
  fireEvent.click(screen.getByText('Bea'))
  expect(removed).toEqual(['Bea'])
})
