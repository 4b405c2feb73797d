/**
 * Browsers translate a page by replacing its texts with `<font>` elements or other texts, and may reorder a sentence.
 * React still expects its own nodes there: removing a replaced text would throw an error, and a new text would be
 * written into a node that is no longer on the page. This module therefore remembers which children React has given to
 * each translated element. It puts them back when React changes them, and the browser then translates the new text.
 */

/** The children of each translated element as React knows them. */
const originalChildren = new WeakMap<Node, readonly Node[]>()

/** The parent, as React knows it, of each node that the translation has removed or moved. */
const originalParent = new WeakMap<Node, Node>()

/** Texts that React has created and not removed. If one of them disappears, the browser has translated it. */
const reactTexts = new WeakSet<Node>()

let observer: MutationObserver
let isTranslated = false

/** Call this before React renders. Rendering does not become slower until the browser translates the page. */
export function supportTranslatedPages(): void {
  observer = new MutationObserver(handleRecords)
  observer.observe(document.documentElement, { childList: true, subtree: true })
  patchRemoval()
  document.createTextNode = (data) => {
    const text = Document.prototype.createTextNode.call(document, data)
    reactTexts.add(text)
    return text
  }
}

const isFont = (node: Node) => node.nodeName === 'FONT'

function isTranslation({ addedNodes, removedNodes }: MutationRecord): boolean {
  for (const node of addedNodes) if (isFont(node)) return true
  for (const node of removedNodes) if (reactTexts.has(node) && !node.isConnected) return true
  return false
}

function handleRecords(records: readonly MutationRecord[]): void {
  if (!isTranslated && !records.some(isTranslation)) return
  const recordsByParent = new Map<Node, MutationRecord[]>()
  for (const record of records) {
    if (record.type !== 'childList' || isFont(record.target)) continue
    const known = recordsByParent.get(record.target)
    if (known) known.push(record)
    else recordsByParent.set(record.target, [record])
  }
  for (const [parent, ownRecords] of recordsByParent) updateOriginalChildren(parent, ownRecords)
  // React has changed a text, or an element with a text, that is no longer on the page.
  for (const record of records)
    if (!record.target.isConnected && !isTranslation(record)) restoreSiblingsOf(record.target)
}

function updateOriginalChildren(parent: Node, records: readonly MutationRecord[]): void {
  const known = originalChildren.get(parent)
  if (!known && !records.some(isTranslation)) return
  const start = translationStart(parent, records)
  const children = known
    ? records.slice(0, start).reduce(applyChange, known)
    : records.slice(start).reduceRight(undoChange, [...parent.childNodes])

  const moved = children.filter((child) => child.parentNode !== parent)
  if (moved.length === 0) {
    originalChildren.delete(parent)
    return
  }
  if (!isTranslated) patchInsertions()
  isTranslated = true
  originalChildren.set(parent, children)
  for (const child of moved) {
    originalParent.set(child, parent)
    if (!child.isConnected) observer.observe(child, { characterData: true, childList: true, subtree: true })
  }
}

/**
 * Returns the index of the first change by the translator. It reacts to changes by React, so its own changes come last.
 */
function translationStart(parent: Node, records: readonly MutationRecord[]): number {
  let start = records.findIndex(isTranslation)
  if (start < 0) return records.length
  // Before it replaces the texts of a sentence, the translator may take out elements that it inserts again later.
  const takesElementsOut = ({ addedNodes, removedNodes }: MutationRecord) =>
    addedNodes.length === 0 && [...removedNodes].every((node) => parent.contains(node))
  while (start > 0 && takesElementsOut(records[start - 1])) start--
  return start
}

function replaceIn(children: readonly Node[], removed: NodeList, added: NodeList, next: Node | null): readonly Node[] {
  const rest = children.filter((child) => ![...removed].includes(child))
  const index = next ? rest.indexOf(next) : -1
  const position = index < 0 ? rest.length : index
  return [...rest.slice(0, position), ...added, ...rest.slice(position)]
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

/** Restores the translated element to which a node belongs, also if the observer has not reported the change yet. */
function restore(node: Node): void {
  handleRecords(observer.takeRecords())
  restoreSiblingsOf(node)
}

/** React removes nodes with `removeChild`. From now on, it first restores the translated element. */
function patchRemoval(): void {
  Node.prototype.removeChild = function <T extends Node>(this: Node, child: T): T {
    if (child.parentNode !== this) restore(child)
    reactTexts.delete(child)
    // Some translators remove nodes in a way that this module does not recognise.
    if (isTranslated && child.parentNode !== this) return (child.parentNode?.removeChild(child) ?? child) as T
    return removeChild.call(this, child) as T
  }
}

/** React inserts and moves nodes with these methods. From now on, they first restore the translated element. */
function patchInsertions(): void {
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
