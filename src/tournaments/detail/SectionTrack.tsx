import { type PointerEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { Panel } from '../../shell/controls/Panel'
import { DETAIL_SECTIONS, type DetailSectionKey } from './detailSections'
import { beginDrag, type Drag, dragOffset, moveDrag, NO_DRAG, sectionAfterSwipe } from './sectionSwipe'

type SectionTrackProps = {
  isPhone: boolean
  active: DetailSectionKey
  onChange: (key: DetailSectionKey) => void
  sections: Record<DetailSectionKey, ReactNode>
}

const SECTION_COUNT = DETAIL_SECTIONS.length

/** Shows the sections side by side. On phones one section fills the screen, and swiping shows the next. */
export function SectionTrack({ isPhone, active, onChange, sections }: SectionTrackProps) {
  const track = useRef<HTMLDivElement>(null)
  const drag = useRef(NO_DRAG)
  const [isDragging, setDragging] = useState(false)
  const index = DETAIL_SECTIONS.findIndex(({ key }) => key === active)

  // Sets the style directly, because rendering with React on each pointer move is too slow on some phones.
  const moveTo = (shown: number) => {
    const offset = dragOffset(drag.current, shown, SECTION_COUNT)
    if (track.current) track.current.style.transform = `translate3d(calc(${-100 * shown}% + ${offset}px), 0, 0)`
  }
  useLayoutEffect(() => {
    if (isPhone) moveTo(index)
    else track.current?.style.removeProperty('transform')
  })

  const updateDrag = (next: Drag) => {
    drag.current = next
    setDragging(next.axisLocked === 'x')
    if (next.axisLocked === 'x') moveTo(index)
  }
  const startDrag = ({ pointerType, button, clientX, clientY }: PointerEvent) => {
    if (!isPhone || (pointerType === 'mouse' && button !== 0)) return
    updateDrag(beginDrag(clientX, clientY))
  }
  const continueDrag = ({ clientX, clientY }: PointerEvent) => {
    if (drag.current.active) updateDrag(moveDrag(drag.current, clientX, clientY))
  }
  const drop = () => {
    if (drag.current.active) updateDrag(NO_DRAG)
  }
  const endDrag = () => {
    const next = sectionAfterSwipe(drag.current, track.current?.parentElement?.clientWidth ?? 0, index, SECTION_COUNT)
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
        onPointerDown={startDrag}
        onPointerMove={continueDrag}
        onPointerUp={endDrag}
        onPointerCancel={drop}
        onPointerLeave={drop}
      >
        {DETAIL_SECTIONS.map(({ key, testId }) => (
          <Panel
            key={key}
            className="edv-section premium-detail-stage-panel"
            data-section={key}
            data-testid={testId}
            // Sections outside the screen cannot be focused, because the browser would scroll the row to show the
            // focused element.
            inert={isPhone && key !== active}
          >
            {sections[key]}
          </Panel>
        ))}
      </div>
    </div>
  )
}
