import { Children, isValidElement, type ReactNode, type TouchEvent, useEffect, useRef, useState } from 'react'
import { useTopDialog } from '../controls/openDialogs'
import { LandscapePageControls } from './LandscapePageControls'
import { LandscapePageTabs } from './LandscapePageTabs'
import './LandscapePages.css'

type LandscapePagesProps = {
  children?: ReactNode
  initialIndex?: number
  /** If set, the parent component selects the page and is notified through `onPageChange`. */
  controlledIndex?: number
  onPageChange?: (index: number) => void
  /** Tabs are shown only if there is a label for each page. */
  tabLabels?: readonly string[]
  /** Hides arrows, dots and counter. */
  chromeless?: boolean
  totalLabel?: string
  testId?: string
}

const SWIPE_PX = 50

/** True if the player has enlarged the page by pinching. One finger then moves the visible part of the page. */
const isPageEnlarged = () => (window.visualViewport?.scale ?? 1) > 1

/** Form fields that use the arrow keys themselves, so that the keys must not change the page. */
const ARROW_KEY_FIELDS = 'input:not([type=checkbox]), select, textarea, [contenteditable]'
const isInArrowKeyField = ({ target }: Event) => target instanceof Element && target.matches(ARROW_KEY_FIELDS)

/** Shows its children as horizontal pages, for content that is taller than the screen. */
export function LandscapePages({
  children,
  initialIndex = 0,
  controlledIndex,
  onPageChange,
  tabLabels,
  chromeless = false,
  totalLabel,
  testId = 'landscape-pages',
}: LandscapePagesProps) {
  const pages = Children.toArray(children).filter((child) => isValidElement(child))
  const lastIndex = Math.max(0, pages.length - 1)
  const clamp = (index: number) => Math.min(lastIndex, Math.max(0, index))

  const [ownIndex, setOwnIndex] = useState(() => clamp(initialIndex))
  const current = clamp(controlledIndex ?? ownIndex)
  // If pages are removed, the index moves to the last page and stays there when pages are added again.
  if (controlledIndex === undefined && pages.length > 0 && ownIndex > lastIndex) setOwnIndex(lastIndex)

  const goTo = (index: number) => {
    const next = clamp(index)
    if (controlledIndex === undefined) setOwnIndex(next)
    onPageChange?.(next)
  }

  const pageTrack = useRef<HTMLDivElement>(null)
  const dialog = useTopDialog()
  const isBehindDialog = useRef<() => boolean>(() => false)
  isBehindDialog.current = () => dialog !== null && !dialog.contains(pageTrack.current)
  const turn = useRef((_step: number) => {})
  turn.current = (step) => {
    if (pages.length > 0) goTo(current + step)
  }
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (event.defaultPrevented || isBehindDialog.current() || isInArrowKeyField(event)) return
      if (event.key === 'ArrowLeft') turn.current(-1)
      else if (event.key === 'ArrowRight') turn.current(1)
    }
    window.addEventListener('keydown', onKey)
    return () => window.removeEventListener('keydown', onKey)
  }, [])

  // Off-screen pages are inert, so that their elements cannot receive the focus. The browser would otherwise scroll to
  // the focused element.
  useEffect(() => {
    for (const [index, page] of [...(pageTrack.current?.children ?? [])].entries())
      page.toggleAttribute('inert', index !== current)
  })

  const touchStart = useRef<number>(undefined)
  const onTouchEnd = (event: TouchEvent) => {
    const start = touchStart.current
    touchStart.current = undefined
    if (start === undefined) return
    const distance = (event.changedTouches[0]?.clientX ?? start) - start
    if (distance > SWIPE_PX) turn.current(-1)
    else if (distance < -SWIPE_PX) turn.current(1)
  }

  if (pages.length === 0) return <div className="lp-root" data-testid={testId} />
  return (
    <div
      className="lp-root"
      data-testid={testId}
      data-chromeless={chromeless}
      onTouchStart={({ touches }) => {
        const isSwipe = touches.length === 1 && !isPageEnlarged()
        touchStart.current = isSwipe ? touches[0]?.clientX : undefined
      }}
      onTouchEnd={onTouchEnd}
    >
      {tabLabels?.length === pages.length && (
        <LandscapePageTabs labels={tabLabels} current={current} name={totalLabel || 'Pages'} onOpen={goTo} />
      )}
      <div
        ref={pageTrack}
        className="lp-track"
        data-testid="lp-track"
        style={{ transform: `translateX(-${current * 100}%)` }}
      >
        {pages}
      </div>
      {!chromeless && pages.length > 1 && (
        <LandscapePageControls pages={pages.length} current={current} label={totalLabel} onOpen={goTo} />
      )}
    </div>
  )
}
