import { nextTask } from '../../shell/hooks/moments'

/** So many elements a slow phone lays out for the first time without a halt. The first of them bring new letters. */
const PIECE = 24
const FIRST_PIECES = { count: 4, size: 8 }

/** A quick device lays out many of them before others get their turn, and shows the page the sooner. */
const TURN_MS = 8

/** A device that is busy with other things may take a tenth of a second from turn to turn: then the rest comes at once. */
const COVERED_AT_MOST_MS = 2000

const sizeOf = (element: Element) => (element instanceof SVGElement ? 1 : element.querySelectorAll('*').length + 1)

/** What stands below an element, from top to bottom, in groups of about the same size. */
function piecesOf(root: Element): Element[][] {
  const pieces: Element[][] = [[]]
  let size = 0
  const limit = () => (pieces.length <= FIRST_PIECES.count ? FIRST_PIECES.size : PIECE)
  const add = (element: Element, own: number) => {
    if (size + own > limit()) {
      pieces.push([])
      size = 0
    }
    pieces[pieces.length - 1].push(element)
    size += own
  }
  const collect = (parent: Element) => {
    for (const child of parent.children) {
      // It lies above the cover, where everybody would see it grow.
      if (child instanceof HTMLDialogElement) continue
      const own = sizeOf(child)
      if (own <= limit()) add(child, own)
      else {
        // The box comes with the first of what it holds.
        add(child, 1)
        collect(child)
      }
    }
  }
  collect(root)
  return pieces
}

/** Something of the page's own ground to lie above it. To make the page itself invisible would style all of it twice. */
function coverPage(): HTMLElement {
  const cover = document.createElement('div')
  cover.className = 'page-cover'
  document.body.append(cover)
  return cover
}

/** Else the browser does it with the next frame: styles, layout and paint of all that has come, as one piece of work. */
export const layOutNow = () => document.body.offsetHeight

/**
 * Lays out what is new on the page, bit by bit: at once it would be one long piece of work. Nobody sees any of it until all
 * of it stands.
 */
export async function layOutByPieces(root: HTMLElement, isCovered = false): Promise<void> {
  // Out of sight, where the browser grants a piece a second, there is nobody to hold up.
  if (document.hidden) return
  const cover = isCovered ? undefined : coverPage()
  const later = piecesOf(root).slice(1)
  for (const element of later.flat()) element.toggleAttribute('data-later', true)
  await nextTask()
  const began = performance.now()
  let turnBegan = began
  layOutNow()
  for (const piece of later) {
    const now = performance.now()
    if (now - turnBegan > TURN_MS && now - began < COVERED_AT_MOST_MS) {
      await nextTask()
      turnBegan = performance.now()
    }
    for (const element of piece) element.removeAttribute('data-later')
    layOutNow()
  }
  await nextTask()
  cover?.remove()
}
