// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { enterTopLayer, reopenIfClosedByBrowser } from './topLayer'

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

test('dialogs that the browser has closed together open again in their former order', () => {
  document.body.innerHTML = `
    <dialog id="greeting" style="z-index: 10"></dialog>
    <dialog id="question" style="z-index: 10"></dialog>
    <dialog id="prompt" style="z-index: 20"></dialog>`
  const stack: string[] = []
  const [greeting, question, prompt] = [...document.querySelectorAll('dialog')].map((dialog) => {
    dialog.showModal = () => {
      dialog.open = true
      stack.push(dialog.id)
    }
    dialog.close = () => {
      dialog.open = false
      stack.splice(stack.indexOf(dialog.id) >>> 0, 1)
    }
    return dialog
  }) as [HTMLDialogElement, HTMLDialogElement, HTMLDialogElement]
  const leave = [prompt, greeting, question].map(enterTopLayer)
  expect(stack).toEqual(['greeting', 'question', 'prompt'])
  const dialogsFromTop = [prompt, question, greeting]
  for (const dialog of dialogsFromTop) dialog.close()
  dialogsFromTop.forEach(reopenIfClosedByBrowser)
  expect(stack).toEqual(['greeting', 'question', 'prompt'])
  for (const close of leave) close()
  dialogsFromTop.forEach(reopenIfClosedByBrowser)
  expect(stack).toEqual([])
})
