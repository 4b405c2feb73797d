// @vitest-environment happy-dom
import { fireEvent, render } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { useTalkButton } from './useTalkButton'

function TalkButton() {
  const [isTransmitting, talk] = useState(false)
  const handlers = useTalkButton({ isReady: true, isTransmitting, talk, onEnter: vi.fn() })
  return <button type="button" aria-pressed={isTransmitting} {...handlers} />
}

test('the button talks while it is held; a press of a screen reader switches the microphone on or off', async () => {
  const button = render(<TalkButton />).getByRole('button')
  button.setPointerCapture = vi.fn()
  const isTalking = () => button.getAttribute('aria-pressed') === 'true'
  const release = () => {
    fireEvent.pointerUp(button)
    fireEvent.click(button, { detail: 1 })
  }
  fireEvent.pointerDown(button)
  expect(isTalking()).toBe(true)
  await new Promise((resolve) => setTimeout(resolve, 20))
  release()
  expect(isTalking()).toBe(false)
  const pressWithPointerEvents = () => {
    fireEvent.pointerDown(button)
    release()
  }
  const pressWithoutPointerEvents = () => fireEvent.click(button, { detail: 1 })
  for (const press of [pressWithPointerEvents, pressWithoutPointerEvents]) {
    press()
    expect(isTalking()).toBe(true)
    press()
    expect(isTalking()).toBe(false)
  }
})
