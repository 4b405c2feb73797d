// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { usePushToTalkKey } from './usePushToTalkKey'

function Page({ talk }: { talk: (isTalking: boolean) => void }) {
  usePushToTalkKey(true, talk)
  return (
    <>
      <input />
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
  fireEvent.keyDown(container, { key: ' ', repeat: true })
  fireEvent.keyUp(container, { key: ' ' })
  expect(talk.mock.calls).toEqual([[true], [false]])

  // The key is released while another window has the focus.
  fireEvent.keyDown(container, { key: ' ' })
  fireEvent.blur(window)
  expect(talk).toHaveBeenLastCalledWith(false)
})
