// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { Dialog } from '../controls/Dialog'
import { PageRouter } from './PageRouter'

/**
 * The Leave button stays mounted below the dialog, so the same button can be clicked before and
 * after the filter lets clicks through.
 */
function PageWithDialog({ onPress }: { onPress: () => void }) {
  const [isOpen, setOpen] = useState(true)
  return (
    <>
      <button type="button" onClick={onPress}>
        Leave
      </button>
      {isOpen && (
        <Dialog>
          <button type="button" onClick={() => setOpen(false)}>
            Close
          </button>
        </Dialog>
      )}
    </>
  )
}

test('a double click that closes a dialog does not press the button below it', () => {
  const onPress = vi.fn()
  render(
    <PageRouter>
      <PageWithDialog onPress={onPress} />
    </PageRouter>,
  )
  // `detail` is the browser's click count: 1 and then 2 make up one double click, whose second
  // half lands on Leave.
  fireEvent.click(screen.getByText('Close'), { detail: 1 })
  fireEvent.click(screen.getByText('Leave'), { detail: 2 })
  expect(onPress).not.toHaveBeenCalled()
  // A new click starts again at 1 and must get through, so the button is not blocked for good.
  fireEvent.click(screen.getByText('Leave'), { detail: 1 })
  expect(onPress).toHaveBeenCalledOnce()
})
