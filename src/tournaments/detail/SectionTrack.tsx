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

/** Shows the sections side by side. On phones one section fills the screen, and swiping shows the next. */
export function SectionTrack({ isPhone, active, onChange, sections }: SectionTrackProps) {
  const track = useRef<HTMLDivElement>(null)
  const drag = useRef(AT_REST)
  const [isDragging, setDragging] = useState(false)
  const index = DETAIL_SECTIONS.findIndex(({ key }) => key === active)

  // Sets the style directly, because rendering with React on each pointer move is too slow on some phones.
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
            // Off-screen sections are inert: the browser would scroll the row to show a focused element.
            inert={isPhone && key !== active}
          >
            {sections[key]}
          </Panel>
        ))}
      </div>
    </div>
  )
}
