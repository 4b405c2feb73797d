import { type PointerEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { Panel } from '../../shell/controls/Panel'
import { DETAIL_SECTIONS, type DetailSectionKey } from './detailSections'
import { AT_REST, beginDrag, type Drag, dragOffset, moveDrag, sectionAfter } from './sectionSwipe'

type SectionTrackProps = {
  isPhone: boolean
  active: DetailSectionKey
  onChange: (key: DetailSectionKey) => void
  sections: Record<DetailSectionKey, ReactNode>
}

const COUNT = DETAIL_SECTIONS.length

/** The sections beside each other. On a phone one fills the row, and a finger brings the next. */
export function SectionTrack({ isPhone, active, onChange, sections }: SectionTrackProps) {
  const track = useRef<HTMLDivElement>(null)
  const drag = useRef(AT_REST)
  const [isDragging, setDragging] = useState(false)
  const index = DETAIL_SECTIONS.findIndex(({ key }) => key === active)

  // Written past React: a slow phone has no time to draw anew for each move of the finger.
  const place = (shown: number) => {
    const offset = dragOffset(drag.current, shown, COUNT)
    if (track.current) track.current.style.transform = `translate3d(calc(${-100 * shown}% + ${offset}px), 0, 0)`
  }
  useLayoutEffect(() => {
    if (isPhone) place(index)
    else track.current?.style.removeProperty('transform')
  })

  const follow = (next: Drag) => {
    drag.current = next
    setDragging(next.axisLocked === 'x')
    if (next.axisLocked === 'x') place(index)
  }
  const begin = ({ pointerType, button, clientX, clientY }: PointerEvent) => {
    if (!isPhone || (pointerType === 'mouse' && button !== 0)) return
    follow(beginDrag(clientX, clientY))
  }
  const move = ({ clientX, clientY }: PointerEvent) => {
    if (drag.current.active) follow(moveDrag(drag.current, clientX, clientY))
  }
  const drop = () => {
    if (drag.current.active) follow(AT_REST)
  }
  const commit = () => {
    const next = sectionAfter(drag.current, track.current?.parentElement?.clientWidth ?? 0, index, COUNT)
    drop()
    if (next !== index) onChange(DETAIL_SECTIONS[next]!.key)
  }

  return (
    <div className="edv-viewport premium-detail-stage-content">
      <div
        ref={track}
        className="edv-track"
        data-active-tab={active}
        data-dragging={isDragging}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={commit}
        onPointerCancel={drop}
        onPointerLeave={drop}
      >
        {DETAIL_SECTIONS.map(({ key, testId }) => (
          <Panel
            key={key}
            className="edv-section premium-detail-stage-panel"
            data-section={key}
            data-testid={testId}
            // What lies beside the screen must not be reached by keyboard: the browser would drag the row to show it.
            inert={isPhone && key !== active}
          >
            {sections[key]}
          </Panel>
        ))}
      </div>
    </div>
  )
}
