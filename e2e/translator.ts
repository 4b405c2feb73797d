import type { Page } from '@playwright/test'

/**
 * Runs in the page before any other script, and imitates a browser that translates: it puts `<font>` elements in place
 * of all texts as soon as they appear or change, except below `translate="no"`. Translated texts stand in «quotation
 * marks». With `reordersSentences`, sentences with elements inside also change their word order.
 */
export function translatePage({ reordersSentences }: { reordersSentences: boolean }) {
  const translated = (text: Text) => {
    const font = document.createElement('font')
    font.appendChild(document.createElement('font')).textContent = `«${text.data}»`
    return font
  }
  const isInline = (node: ChildNode) => !(node instanceof Element) || getComputedStyle(node).display === 'inline'

  function translate(parent: Element) {
    const nodes = [...parent.childNodes]
    const isSentence = nodes.length > 1 && nodes.every(isInline)
    if (reordersSentences && isSentence)
      parent.replaceChildren(...nodes.map((node) => (node instanceof Text ? translated(node) : node)).reverse())
    else for (const node of nodes) if (node instanceof Text && node.data.trim()) node.replaceWith(translated(node))
  }

  new MutationObserver(() => {
    if (!document.body) return
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
    const parents = new Set<Element>()
    while (texts.nextNode()) {
      const parent = texts.currentNode.parentElement
      const isText = texts.currentNode.nodeValue?.trim()
      if (isText && !parent?.closest('font, script, style, svg, textarea, [translate="no"]') && parent)
        parents.add(parent)
    }
    for (const parent of parents) translate(parent)
  }).observe(document, { childList: true, characterData: true, subtree: true })
}

/** Returns the texts on the page that differ from those that React has rendered last. */
export const findStaleTexts = (page: Page) =>
  page.evaluate(() => {
    type Rendered = { type?: unknown; props?: { children?: unknown } } | string | number | boolean | null | undefined
    // A translation may change the order of the words.
    const letters = (text: string) => [...text.replaceAll(/[«»\s]/g, '')].sort().join('')
    const stale: string[] = []
    for (const element of document.querySelectorAll('#root *')) {
      const key = Object.keys(element).find((name) => name.startsWith('__reactProps$'))
      if (!key) continue
      const { children } = Reflect.get(element, key) as { children?: unknown }
      const rendered = [children].flat(9) as Rendered[]
      // Components may render texts of their own, which this test cannot know.
      if (rendered.some((child) => child && typeof child === 'object' && typeof child.type !== 'string')) continue
      const expected = rendered.map((child) => (typeof child === 'string' || typeof child === 'number' ? child : ' '))
      const shown = [...element.childNodes].map((node) =>
        node instanceof Text || node.nodeName === 'FONT' ? node.textContent : ' ',
      )
      if (letters(shown.join('')) !== letters(expected.join('')))
        stale.push(`"${shown.join('')}" instead of "${expected.join('')}"`)
    }
    return stale
  })
