/**
 * Browsers translate a page by replacing its texts with `<font>` elements, and may reorder the words of a sentence.
 * React still expects its own nodes there: removing a replaced text would throw an error, and a new text would be
 * written into a node that is no longer on the page. This module therefore remembers which children React has given to
 * each translated element. It puts them back when React changes them, and the browser then translates the new text.
 */

/** The children of each translated element as React knows them. */
const originalChildren = new WeakMap<Node, readonly Node[]>()

/** The parent, as React knows it, of each node that the translation has removed or moved. */
const originalParent = new WeakMap<Node, Node>()

let observer: MutationObserver
let isTranslated = false

/** Call this before React renders. It changes nothing until the browser translates the page. */
export function supportTranslatedPages(): void {
  observer = new MutationObserver(handleRecords)
  observer.observe(document.documentElement, { childList: true, subtree: true })
}

const isFont = (node: Node) => node.nodeName === 'FONT'
const addsFont = ({ addedNodes }: MutationRecord) => [...addedNodes].some(isFont)

function handleRecords(records: readonly MutationRecord[]): void {
  if (!isTranslated) {
    if (!records.some(addsFont)) return
    isTranslated = true
    patchNodeMethods()
  }
  const recordsByParent = new Map<Node, MutationRecord[]>()
  for (const record of records) {
    if (record.type !== 'childList' || isFont(record.target)) continue
    const known = recordsByParent.get(record.target)
    if (known) known.push(record)
    else recordsByParent.set(record.target, [record])
  }
  for (const [parent, ownRecords] of recordsByParent) updateOriginalChildren(parent, ownRecords)
  // React has changed a text, or an element with a text, that is no longer on the page.
  for (const record of records) if (!record.target.isConnected && !addsFont(record)) restoreSiblingsOf(record.target)
}

function updateOriginalChildren(parent: Node, records: readonly MutationRecord[]): void {
  const known = originalChildren.get(parent)
  if (!known && !records.some(addsFont)) return
  const start = translationStart(parent, records)
  const children = known
    ? records.slice(0, start).reduce(applyChange, known)
    : records.slice(start).reduceRight(undoChange, [...parent.childNodes])

  const moved = children.filter((child) => child.parentNode !== parent)
  if (moved.length > 0) originalChildren.set(parent, children)
  else originalChildren.delete(parent)
  for (const child of moved) {
    originalParent.set(child, parent)
    if (!child.isConnected) observer.observe(child, { characterData: true, childList: true, subtree: true })
  }
}

const countTexts = (nodes: Iterable<Node>) => [...nodes].filter((node) => node instanceof Text || isFont(node)).length

/**
 * Returns the index of the first change by the translator. It reacts to changes by React, so its own changes come last.
 * They begin with the first `<font>`, or earlier if the translator has first removed texts or taken elements out.
 */
function translationStart(parent: Node, records: readonly MutationRecord[]): number {
  let start = records.findIndex(addsFont)
  if (start < 0) return records.length
  let textsToFind = 0
  for (const { addedNodes, removedNodes } of records.slice(start))
    textsToFind += countTexts(addedNodes) - countTexts(removedNodes)
  for (; start > 0; start--) {
    const { addedNodes, removedNodes } = records[start - 1]
    textsToFind -= countTexts(removedNodes)
    const isMoved = (node: Node) => node instanceof Text || parent.contains(node)
    if (addedNodes.length > 0 || textsToFind < 0 || ![...removedNodes].every(isMoved)) break
  }
  return start
}

function replaceIn(children: readonly Node[], removed: NodeList, added: NodeList, next: Node | null): readonly Node[] {
  const rest = children.filter((child) => ![...removed].includes(child))
  const index = next ? rest.indexOf(next) : -1
  return rest.toSpliced(index < 0 ? rest.length : index, 0, ...added)
}

const undoChange = (children: readonly Node[], { addedNodes, removedNodes, nextSibling }: MutationRecord) =>
  replaceIn(children, addedNodes, removedNodes, nextSibling)

function applyChange(children: readonly Node[], { addedNodes, removedNodes, nextSibling }: MutationRecord) {
  if (![...removedNodes].some(isFont)) return replaceIn(children, removedNodes, addedNodes, nextSibling)
  // Either the translation was undone, or React has replaced the whole content by a text.
  const isUndone = [...addedNodes].some((node) => children.includes(node))
  return isUndone ? children : [...addedNodes]
}

const { removeChild, insertBefore, appendChild } = Node.prototype

/** Gives an element the children that React expects. */
function restoreChildren(parent: Node): void {
  const children = originalChildren.get(parent)
  if (!children) return
  originalChildren.delete(parent)
  for (const child of [...parent.childNodes]) if (!children.includes(child)) removeChild.call(parent, child)
  // Children that are in the right place already are not moved, because they would lose the focus.
  let next = parent.firstChild
  for (const child of children) {
    originalParent.delete(child)
    if (child === next) next = next.nextSibling
    else insertBefore.call(parent, child, next)
  }
  // Discards the records of these changes.
  observer.takeRecords()
}

/** Restores the translated element to which a node belongs that the translation has removed or moved. */
function restoreSiblingsOf(node: Node): void {
  let moved: Node | null = node
  while (moved && !originalParent.has(moved)) moved = moved.parentNode
  const parent = moved && originalParent.get(moved)
  if (parent) restoreChildren(parent)
}

/** Makes the methods with which React changes the page restore translated elements first. */
function patchNodeMethods(): void {
  const restore = (node: Node) => {
    handleRecords(observer.takeRecords())
    restoreSiblingsOf(node)
  }
  Node.prototype.removeChild = function <T extends Node>(this: Node, child: T): T {
    if (child.parentNode !== this) restore(child)
    // Some translators remove nodes in a way that this module does not recognise.
    return child.parentNode ? (removeChild.call(child.parentNode, child) as T) : child
  }
  Node.prototype.insertBefore = function <T extends Node>(this: Node, node: T, next: Node | null): T {
    if (originalParent.has(node)) restore(node)
    if (next && next.parentNode !== this) restore(next)
    return insertBefore.call(this, node, next?.parentNode === this ? next : null) as T
  }
  Node.prototype.appendChild = function <T extends Node>(this: Node, node: T): T {
    if (originalParent.has(node)) restore(node)
    return appendChild.call(this, node) as T
  }
}
