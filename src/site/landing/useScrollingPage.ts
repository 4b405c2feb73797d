import { useLayoutEffect } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { drawAllScenes } from './sceneHeights'

/** A scroll position: the index of a section, and the number of pixels scrolled beyond its top. */
type Place = { readonly section: number; readonly past: number }

/** Scroll position of each visit to the landing page, by the key of its history entry. */
const places = new Map<string, Place>()

const sections = () => [...document.querySelectorAll('main > *')]
const topOf = (section: Element) => section.getBoundingClientRect().top

/**
 * Returns the scroll position relative to a section. A position relative to the page would be wrong, because the
 * heights of sections that are not rendered are estimates.
 */
function presentPlace(): Place {
  const section = Math.max(
    0,
    sections().findLastIndex((each) => topOf(each) <= 0),
  )
  const present = sections()[section]
  return { section, past: present ? -topOf(present) : 0 }
}

function goTo({ section, past }: Place) {
  drawAllScenes()
  const present = sections()[section]
  if (present) window.scrollTo({ top: window.scrollY + topOf(present) + past, behavior: 'instant' })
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
    const place = isReturn && places.get(key)
    if (place) goTo(place)
    return () => {
      if (window.scrollY > 0) places.set(key, presentPlace())
      else places.delete(key)
      for (const { classList } of elements) classList.remove('is-landing')
    }
  }, [key, isReturn])
}
