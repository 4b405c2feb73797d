// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { usePushToTalkKey } from './usePushToTalkKey'

// Unmounting also removes the hook's listeners from `window`; otherwise the previous page would
// still react to keys.
afterEach(cleanup)

/**
 * The link is not among the elements that always keep the space bar, so its handler shows who
 * received the key: the hook stops the event in the capture phase before it gets there.
 */
function Page({ talk, onKey }: { talk: (isTalking: boolean) => void; onKey?: () => void }) {
  usePushToTalkKey(true, talk)
  return (
    <>
      <input />
      <a href="/lobby" onKeyDown={onKey}>
        Lobby
      </a>
      <dialog open>
        <button type="button">Stay</button>
      </dialog>
    </>
  )
}

test('the space bar talks while it is held, but not in an input field or a dialog', () => {
  const talk = vi.fn()
  const { container, getByRole } = render(<Page talk={talk} />)
  for (const taken of [getByRole('textbox'), getByRole('button')]) {
    fireEvent.keyDown(taken, { key: ' ' })
    fireEvent.keyUp(taken, { key: ' ' })
  }
  expect(talk).not.toHaveBeenCalled()

  fireEvent.keyDown(container, { key: ' ' })
  // A held key repeats `keydown`, which must not start talking a second time.
  fireEvent.keyDown(container, { key: ' ', repeat: true })
  fireEvent.keyUp(container, { key: ' ' })
  expect(talk.mock.calls).toEqual([[true], [false]])

  // The key is released while another window has the focus.
  fireEvent.keyDown(container, { key: ' ' })
  fireEvent.blur(window)
  expect(talk).toHaveBeenLastCalledWith(false)
})

test('the space bar presses a control only if the player has moved to it with the keyboard', () => {
  const [talk, onKey] = [vi.fn(), vi.fn()]
  const { getByRole } = render(<Page talk={talk} onKey={onKey} />)
  const control = getByRole('link')
  const pressSpace = () => {
    // Both mocks are cleared, so that each result describes this key press alone.
    onKey.mockClear()
    talk.mockClear()
    fireEvent.keyDown(control, { key: ' ' })
    fireEvent.keyUp(control, { key: ' ' })
    return { isPressed: onKey.mock.calls.length > 0, isTalking: talk.mock.calls.length > 0 }
  }
  // No navigation key has been pressed yet, so the space bar talks although the link is the
  // target.
  expect(pressSpace()).toEqual({ isPressed: false, isTalking: true })
  fireEvent.keyDown(document.body, { key: 'Tab' })
  expect(pressSpace()).toEqual({ isPressed: true, isTalking: false })
  // The chat was closed, which returns the focus to the button that had opened it.
  fireEvent.keyDown(getByRole('textbox'), { key: 'Escape' })
  // Escape is neither a navigation key nor a modifier, so it undoes the effect of the earlier Tab.
  expect(pressSpace()).toEqual({ isPressed: false, isTalking: true })
})
