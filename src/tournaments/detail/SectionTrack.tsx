import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { matchesMedia, useMediaQuery } from '../../shell/hooks/useMediaQuery'
import { DETAIL_SECTIONS, type DetailSectionKey, PHONE_LANDSCAPE } from './detailSections'
import { AT_REST, beginDrag, type Drag, dragOffset, moveDrag, sectionAfter } from './sectionSwipe'

type SectionTrackProps = {
  active: DetailSectionKey
  onChange: (key: DetailSectionKey) => void
  /** They are made outside, so that a moving finger draws this row anew and none of them. */
  sections: Record<DetailSectionKey, ReactNode>
}

/** The sections beside each other. On a phone one fills the row, and a finger brings the next. */
export function SectionTrack({ active, onChange, sections }: SectionTrackProps) {
  const isPhone = useMediaQuery(PHONE_LANDSCAPE)
  const viewport = useRef<HTMLDivElement>(null)
  const latest = useRef(AT_REST)
  const [drag, setDrag] = useState(AT_REST)
  const index = DETAIL_SECTIONS.findIndex(({ key }) => key === active)
  const count = DETAIL_SECTIONS.length

  const follow = (next: Drag) => {
    latest.current = next
    setDrag(next)
  }
  const begin = ({ pointerType, button, clientX, clientY }: PointerEvent) => {
    if (!matchesMedia(PHONE_LANDSCAPE) || (pointerType === 'mouse' && button !== 0)) return
    follow(beginDrag(clientX, clientY))
  }
  const move = ({ clientX, clientY }: PointerEvent) => {
    if (latest.current.active) follow(moveDrag(latest.current, clientX, clientY))
  }
  const drop = () => {
    if (latest.current.active) follow(AT_REST)
  }
  const commit = () => {
    const next = sectionAfter(latest.current, viewport.current?.clientWidth ?? 0, index, count)
    drop()
    if (next !== index) onChange(DETAIL_SECTIONS[next]!.key)
  }

  return (
    <div ref={viewport} className="edv-viewport premium-detail-stage-content">
      <div
        className="edv-track"
        data-active-tab={active}
        data-dragging={drag.active && drag.axisLocked === 'x'}
        style={
          isPhone
            ? { transform: `translate3d(calc(${-100 * index}% + ${dragOffset(drag, index, count)}px), 0, 0)` }
            : undefined
        }
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={commit}
        onPointerCancel={drop}
        onPointerLeave={drop}
      >
        {DETAIL_SECTIONS.map(({ key, testId }) => (
          <section
            key={key}
            className="edv-section premium-detail-stage-panel"
            data-section={key}
            data-testid={testId}
            // What lies beside the screen must not be reached by keyboard: the browser would drag the row to show it.
            inert={isPhone && key !== active}
          >
            {sections[key]}
          </section>
        ))}
      </div>
    </div>
  )
}
