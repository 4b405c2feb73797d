import { useLayoutEffect } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { renderAllScenes } from './sceneHeights'

/** A scroll position: the index of a section, and the number of pixels scrolled beyond its top. */
type ReadingPosition = { readonly section: number; readonly offsetPx: number }

/** Scroll position of each visit to the landing page, by the key of its history entry. */
const readingPositions = new Map<string, ReadingPosition>()

const pageSections = () => [...document.querySelectorAll('main > *')]
const viewportTop = (section: Element) => section.getBoundingClientRect().top

/**
 * Returns the scroll position relative to a section. A position relative to the page would be wrong, because the
 * heights of sections that are not rendered are estimates.
 */
function currentPosition(): ReadingPosition {
  const section = Math.max(
    0,
    pageSections().findLastIndex((each) => viewportTop(each) <= 0),
  )
  const currentSection = pageSections()[section]
  return { section, offsetPx: currentSection ? -viewportTop(currentSection) : 0 }
}

function scrollToPosition({ section, offsetPx }: ReadingPosition) {
  renderAllScenes()
  const currentSection = pageSections()[section]
  if (currentSection) window.scrollTo({ top: window.scrollY + viewportTop(currentSection) + offsetPx })
}

/**
 * Allows the landing page to scroll, unlike all other pages. Restores the scroll position when the visitor returns with
 * Back.
 */
export function useScrollingPage() {
  const { key } = useLocation()
  const isReturn = useNavigationType() === NavigationType.Pop
  useLayoutEffect(() => {
    const elements = [document.documentElement, document.body]
    for (const { classList } of elements) classList.add('is-landing')
    const savedPosition = isReturn && readingPositions.get(key)
    if (savedPosition) scrollToPosition(savedPosition)
    return () => {
      if (window.scrollY > 0) readingPositions.set(key, currentPosition())
      else readingPositions.delete(key)
      for (const { classList } of elements) classList.remove('is-landing')
    }
  }, [key, isReturn])
}
