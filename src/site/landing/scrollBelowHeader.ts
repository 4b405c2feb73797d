import { drawAllScenes } from './sceneHeights'

/** The header without its last line, so that no gap shows below it. */
const HEADER_PX = 59

/** Scrolls to a section of the landing page, or to the top when there is none. */
export function scrollBelowHeader(section: Element | null): void {
  if (section) drawAllScenes()
  const top = section ? section.getBoundingClientRect().top + window.scrollY - HEADER_PX : 0
  window.scrollTo({ top, behavior: 'smooth' })
}
