// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useDemoTournament } from './useDemoTournament'

test('the demo can be played from the first registration to a reset', () => {
  const { result } = renderHook(() => useDemoTournament())
  act(() => {
    result.current.registerSelf('x'.repeat(30))
    result.current.registerSelf('again')
    result.current.closeAndStart()
  })
  expect(result.current.state.participants).toHaveLength(16)
  expect(result.current.state.participants[0]).toMatchObject({ id: 'self', displayName: 'x'.repeat(24) })
  const firstMatch = () => result.current.state.bracket?.matches[0]
  act(() => result.current.recordWinner('m-w-0-0', firstMatch()?.participantB ?? ''))
  expect(firstMatch()).toMatchObject({ status: 'completed', scoreA: 0, scoreB: 1 })
  act(() => {
    result.current.reset()
    result.current.registerSelf('')
  })
  expect(result.current.state).toMatchObject({ status: 'registration', participants: [{ displayName: 'You' }] })
})
