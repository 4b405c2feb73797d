// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { teamIdOfSeat } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { saveHostPreferences } from './hostPreferences'
import { useSeatFiller } from './useSeatFiller'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * `areReady` applies to every listed player, so a half-ready table cannot be built with this
 * helper.
 */
const lobby = (seats: ('P1' | 'P2')[], areReady: boolean): RoomPublicSnapshot => ({
  roomId: 'ABC123',
  hostPlayerId: 'P1',
  phase: 'LOBBY',
  revision: 1,
  handNumber: 1,
  players: seats.map((playerId) => ({
    playerId,
    displayName: playerId,
    teamId: teamIdOfSeat(playerId),
    ready: areReady,
    isBot: false,
    botTookOver: false,
    connected: true,
    handSize: 0,
  })),
})

it('counts down only while everybody is ready, and restarts when another player joins', () => {
  saveHostPreferences({ roomId: 'ABC123', fillsSeats: true, opensVoice: false })
  // The host has opened another table in another tab since.
  saveHostPreferences({ roomId: 'DEF456', fillsSeats: false, opensVoice: false })
  const fill = vi.fn()
  const { result, rerender } = renderHook(({ table }) => useSeatFiller(table, true, fill), {
    initialProps: { table: lobby(['P1'], false) },
  })
  const pass = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000))
  // The only player is not ready, so even a full minute starts no countdown.
  pass(60)
  expect(result.current).toBeNull()

  rerender({ table: lobby(['P1'], true) })
  pass(20)
  // The countdown lasts 30 seconds, and 20 of them have passed.
  expect(result.current).toBe(10)
  // The joined player ids change from "P1" to "P1,P2". The hook's effect depends on that string,
  // so it clears the old interval and starts a new 30 seconds. Without the restart, `fill` would
  // run after 10 of the next 29 seconds.
  rerender({ table: lobby(['P1', 'P2'], true) })
  pass(29)
  expect(fill).not.toHaveBeenCalled()
  pass(1)
  expect(fill).toHaveBeenCalledOnce()
})

it('waits while the host looks for friends in another app, and repeats a request that has failed', () => {
  saveHostPreferences({ roomId: 'ABC123', fillsSeats: true, opensVoice: false })
  const fill = vi.fn()
  const visibility = vi.spyOn(document, 'visibilityState', 'get')
  const showPage = (state: DocumentVisibilityState) =>
    act(() => {
      // The state changes before the event is dispatched, so that a listener reading it during the
      // event gets the new value.
      visibility.mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    })
  const pass = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000))
  // Each render builds a new lobby object, but the countdown survives because the effect compares
  // the player ids, not the object.
  const { result } = renderHook(() => useSeatFiller(lobby(['P1'], true), true, fill))
  pass(20)
  showPage('hidden')
  pass(120)
  expect(fill).not.toHaveBeenCalled()
  showPage('visible')
  // The full 30 seconds are back, not the 10 that remained when the page was hidden.
  expect(result.current).toBe(30)
  pass(30)
  expect(fill).toHaveBeenCalledOnce()
  // The mock leaves the seats empty, as a failed request would, so the interval fires again.
  pass(30)
  expect(fill).toHaveBeenCalledTimes(2)
  // The spy sits on the document that the tests share, and `afterEach` resets only the timers.
  visibility.mockRestore()
})

it('takes no seat from a friend whose phone is asleep before the rematch', () => {
  saveHostPreferences({ roomId: 'ABC123', fillsSeats: true, opensVoice: false })
  const fill = vi.fn()
  // Everybody listed is ready, so `awaits` alone holds the countdown back, for twice its length.
  const table = { ...lobby(['P1'], true), awaits: ['Ben'] }
  const { result } = renderHook(() => useSeatFiller(table, true, fill))
  act(() => vi.advanceTimersByTime(60_000))
  expect(result.current).toBeNull()
  expect(fill).not.toHaveBeenCalled()
})
