import { renderAllScenes } from './sceneHeights'

/** Height of the header without its lower border. With the border, a gap would be visible above the section. */
const HEADER_PX = 59

/** Scrolls to a section of the landing page, or to the top of the page if `section` is null. */
export function scrollBelowHeader(section: Element | null): void {
  if (section) renderAllScenes()
  const top = section ? section.getBoundingClientRect().top + window.scrollY - HEADER_PX : 0
  window.scrollTo({ top, behavior: 'smooth' })
}
