import { drawAllScenes } from './sceneHeights'

/** Height of the header without its lower border, which avoids a gap. */
const HEADER_PX = 59

/** Scrolls to a section of the landing page, or to the top without one. */
export function scrollBelowHeader(section: Element | null): void {
  if (section) drawAllScenes()
  const top = section ? section.getBoundingClientRect().top + window.scrollY - HEADER_PX : 0
  window.scrollTo({ top, behavior: 'smooth' })
}
