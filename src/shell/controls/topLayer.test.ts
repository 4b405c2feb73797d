// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { enterTopLayer } from './topLayer'

test('a dialog opens at its top, even if the browser scrolls to a button at the end', () => {
  document.body.innerHTML = '<dialog><section><h2>Title</h2><button>Got it</button></section></dialog>'
  const dialog = document.querySelector('dialog')!
  const [panel, button] = [document.querySelector('section')!, document.querySelector('button')!]
  const openAt = (scrollTop: number) => {
    dialog.showModal = () => {
      dialog.open = true
      button.focus()
      panel.scrollTop = scrollTop
    }
    enterTopLayer(dialog)()
    return [panel.scrollTop, document.activeElement]
  }
  expect(openAt(0)).toEqual([0, button])
  expect(openAt(81)).toEqual([0, dialog])
})
