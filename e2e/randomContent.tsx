import { Fragment, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { supportTranslatedPages } from '../src/shell/device/translatedPage'

declare global {
  interface Window {
    findStaleContent: (isMarked: boolean) => Promise<string | undefined>
  }
}

let seed = 1
function randomBelow(limit: number): number {
  seed = (seed * 16_807) % 2_147_483_647
  return seed % limit
}

/** Returns texts and elements in a random order, or a single text, which React renders in a different way. */
function randomContent(depth: number): ReactNode {
  if (randomBelow(4) === 0) return `text ${randomBelow(100)}. `
  const keys = [1, 2, 3, 4, 5].filter(() => randomBelow(3) > 0).sort(() => randomBelow(3) - 1)
  return keys.map((key) => (
    <Fragment key={key}>
      {depth === 0 || randomBelow(2) === 0 ? `part ${randomBelow(100)}. ` : <b>{randomContent(depth - 1)}</b>}
    </Fragment>
  ))
}

/** Replaces all texts by copies, like a browser that translates. Chrome marks them with `<font>`, Safari does not. */
function translate(root: Element, isMarked: boolean) {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    const translation = isMarked ? document.createElement('font') : text.cloneNode()
    translation.textContent = text.data
    if (!text.parentElement?.closest('font')) text.replaceWith(translation)
  }
}

function render(container: Element) {
  const root = createRoot(container)
  return (content: ReactNode) => flushSync(() => root.render(content))
}

/** Returns the first text that differs from what React has rendered. */
async function findStaleContent(isMarked: boolean): Promise<string | undefined> {
  const translated = document.body.appendChild(document.createElement('p'))
  const renderTranslated = render(translated)
  for (let update = 0; update < 1000; update++) {
    const content = randomContent(3)
    renderTranslated(content)
    // Browsers report changes of the page before the next line runs.
    await null
    const expected = document.createElement('p')
    render(expected)(content)
    if (translated.textContent !== expected.textContent)
      return `"${translated.textContent}" instead of "${expected.textContent}" after ${update} updates`
    if (randomBelow(2) === 0) translate(translated, isMarked)
    await null
  }
}

supportTranslatedPages()
window.findStaleContent = findStaleContent
