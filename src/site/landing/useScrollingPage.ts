import { useLayoutEffect } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'
import { drawAllScenes } from './sceneHeights'

/** A section of the page, and how far of it has gone by. */
type Place = { readonly section: number; readonly past: number }

/** Where a reader has left each visit to a landing page, by its place in the history. */
const places = new Map<string, Place>()

const sections = () => [...document.querySelectorAll('main > *')]
const topOf = (section: Element) => section.getBoundingClientRect().top

/** Heights of sections that were not seen yet are only guessed: a place holds by its section. */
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

/** Lifts the lock to one screen, under which every page but a landing page stands. Back leads to where one was reading. */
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
