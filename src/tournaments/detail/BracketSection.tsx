import { type CSSProperties, useEffect, useRef, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { registerDialog } from '../../shell/controls/openDialogs'
import { enterTopLayer } from '../../shell/controls/topLayer'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import type { CalendarEvent, PhaseKey } from '../calendar/eventCalendar'
import { LiveBracketPanel, type LiveBracketPanelProps } from '../liveBracket/LiveBracketPanel'
import './BracketSection.css'

const BRACKET_ROUNDS = [
  { key: 'r64', label: 'Round of 64', matches: 32 },
  { key: 'r32', label: 'Round of 32', matches: 16 },
  { key: 'r16', label: 'Round of 16', matches: 8 },
  { key: 'qf', label: 'Quarterfinals', matches: 4 },
  { key: 'sf', label: 'Semifinals', matches: 2 },
  { key: 'f', label: 'Final', matches: 1 },
] as const

type BracketSectionProps = {
  event: CalendarEvent
  seeding: string | null
  capacityPairs: number
  /** Number of pairs in the cup: null until it is known, 0 if the cup was not played. */
  seededPairs: number | null
  currentPhaseKey: PhaseKey | null
  isCancelled?: boolean
  hasPaid: boolean
}

export function BracketSection({ seeding, capacityPairs, seededPairs, ...live }: BracketSectionProps) {
  const pairs = seededPairs ?? capacityPairs
  return (
    <>
      <h3 className="edv-label">Bracket · Single-elim</h3>
      {seeding && (
        <p className="edv-seeding v-note" data-testid="event-detail-bracket-seeding-ribbon">
          {seeding}
        </p>
      )}
      {pairs > 0 && (
        <>
          <ul className="edv-rounds" data-testid="event-detail-bracket">
            {BRACKET_ROUNDS.filter(({ matches }) => matches < pairs).map(({ key, label, matches }) => {
              const unit = matches === 1 ? ' match' : ' matches'
              return (
                <li key={key} className="v-row v-note" data-testid={`event-detail-bracket-${key}`}>
                  <span>{label}</span>
                  <b aria-hidden="true">
                    {matches}
                    <small>{unit}</small>
                  </b>
                  <span className="v-unseen">{matches + unit}</span>
                </li>
              )
            })}
          </ul>
          <p className="v-note" data-testid="event-detail-bracket-foot">
            {seededPairs === null
              ? `Up to ${capacityPairs} pairs advance · leaderboard decides seeding`
              : `${seededPairs} pairs in the cup · seeded by the Open Round`}
          </p>
          <PlaceholderBracket />
        </>
      )}
      <LiveBracket {...live} />
    </>
  )
}

type GhostStyle = CSSProperties & Record<'--ghost-count', number>
const ghostStyle = (count: number): GhostStyle => ({ '--ghost-count': count })

const PlaceholderBracket = () => (
  <div className="edv-ghosts" aria-hidden="true" data-testid="event-detail-bracket-ghost-tree">
    {[6, 4, 2, 1].map((count, round) => (
      <div key={round} data-round={round} style={ghostStyle(count)}>
        {Array.from({ length: count }, (_, slot) => (
          <i key={slot} />
        ))}
      </div>
    ))}
  </div>
)

/**
 * The live bracket. On phones the section has space only for its header, and a button opens the whole panel in full
 * screen.
 */
function LiveBracket(props: LiveBracketPanelProps) {
  const panel = useRef<HTMLDialogElement>(null)
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  useClosesOnBack(isOpen, close)
  useEffect(() => {
    if (!isOpen || !panel.current) return
    const unregister = registerDialog(panel.current)
    const leaveTopLayer = enterTopLayer(panel.current)
    return () => {
      unregister()
      leaveTopLayer()
    }
  }, [isOpen])
  return (
    <dialog
      ref={panel}
      aria-label="Matches"
      className="edv-live"
      onClose={close}
      // Prevents a drag inside the open panel from moving the sections behind it.
      onPointerDown={(event) => {
        if (isOpen) event.stopPropagation()
      }}
    >
      <Button size="small" className="edv-live-hide" onClick={close}>
        Close
      </Button>
      <LiveBracketPanel {...props} />
      <Button size="small" className="edv-live-show" onClick={() => setOpen(true)}>
        Show all matches
      </Button>
    </dialog>
  )
}
