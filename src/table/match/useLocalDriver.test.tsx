// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { LocalDriver } from './localDriver'
import { useLocalDriver } from './useLocalDriver'

afterEach(() => {
  cleanup()
  // Removes the stub of `IS_REACT_ACT_ENVIRONMENT`, so that the next test can render its table
  // under `act` again.
  vi.unstubAllGlobals()
})

/**
 * Twelve components of at least 6 ms each make one render of the table take 72 ms or more, several
 * times the 15 ms between two mouse moves.
 */
const COMPONENT_INDEXES = Array.from({ length: 12 }, (_, index) => index)

/** Takes long to render, as on a slow phone. */
function SlowComponent({ move }: { move: number }) {
  const startedAt = performance.now()
  // Blocks the thread on purpose. Waiting with a timer would let React handle the mouse moves in
  // between, and the table would no longer be slow.
  while (performance.now() - startedAt < 6);
  return <i>{move}</i>
}

/** Renders on every mouse move, like the cards in the hand. */
function Card() {
  const [moves, setMoves] = useState(0)
  return (
    <button type="button" data-testid="card" onMouseMove={() => setMoves((before) => before + 1)}>
      {moves}
    </button>
  )
}

function Table({ driver }: { driver: LocalDriver<number, never> }) {
  const { state } = useLocalDriver(driver)
  return (
    <>
      <Card />
      <p data-testid="table">
        {COMPONENT_INDEXES.map((componentIndex) => (
          <SlowComponent key={componentIndex} move={state} />
        ))}
      </p>
    </>
  )
}

/** A driver whose state is set by the test. */
function createTestDriver() {
  let snapshot = { state: 1, nowMs: 0 }
  // Holds one listener, the last one that subscribed. That is enough here, because each test
  // renders a single `Table`.
  let notifyListener = () => {}
  const driver: LocalDriver<number, never> = {
    read: () => snapshot,
    subscribe(listener) {
      notifyListener = listener
      return () => {}
    },
    send: () => false,
    run: () => () => {},
  }
  const changeState = () => {
    // Replaces the whole snapshot instead of changing its field, so that a comparison by identity
    // sees the change. It must happen before the listener is called, which may read the new state
    // at once.
    snapshot = { state: 2, nowMs: 1 }
    notifyListener()
  }
  return { driver, moveOn: changeState }
}

it('the table renders in time, although the mouse keeps moving', async () => {
  const { driver, moveOn: changeState } = createTestDriver()
  render(<Table driver={driver} />)
  // With this flag switched off, React schedules renders as it does in production.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false)
  const card = screen.getByTestId('card')
  const mouse = setInterval(() => card.dispatchEvent(new MouseEvent('mousemove', { bubbles: true })), 15)
  changeState()
  // `waitFor` gives up after one second by default, which makes this a test of time: twelve times
  // the digit 2 means that the whole table has the new state.
  await waitFor(() => expect(screen.getByTestId('table').textContent).toBe('2'.repeat(12)))
  clearInterval(mouse)
})

it('a quick second tap hits the element that the first one has opened', async () => {
  const { driver, moveOn: changeState } = createTestDriver()
  render(
    <div onClickCapture={() => changeState()}>
      <Table driver={driver} />
    </div>,
  )
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false)
  screen.getByTestId('card').click()
  // Lets only microtasks run between the tap and the check. A render that React leaves to a later
  // task would come too late and fail the test.
  await Promise.resolve()
  expect(screen.getByTestId('table').textContent).toBe('2'.repeat(12))
})
