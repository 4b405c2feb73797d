import { type CSSProperties, useMemo, useState } from 'react'
import { Tabs } from '../../shell/controls/Tabs'
import { useMediaQuery } from '../../shell/hooks/useMediaQuery'
import type { CalendarEvent, CalendarEventPhase, PhaseKey } from '../calendar/eventCalendar'
import { useEventTime } from '../calendar/useEventTime'
import type { OwnEntryState } from '../entry/ownCups'
import { displayedStatus } from '../liveBracket/displayedStatus'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { prizeHeadline } from '../prizes/prizeHeadline'
import { summarizePrizePool } from '../prizes/prizePool'
import { BracketSection } from './BracketSection'
import { DetailHeader } from './DetailHeader'
import { DETAIL_SECTIONS, type DetailSectionKey, PHONE_LANDSCAPE } from './detailSections'
import { currentPhaseOf, eventStatusLabel, seedingText } from './detailTexts'
import { EntryStrip } from './EntryStrip'
import { EventRulesDrawer } from './EventRulesDrawer'
import { entryStep } from './entryStep'
import { RewardsSection } from './RewardsSection'
import { ScheduleSection } from './ScheduleSection'
import { SectionTrack } from './SectionTrack'
import './EventDetailView.css'

type EventDetailViewProps = {
  event: CalendarEvent
  onBack: () => void
  onEnter?: (phase: CalendarEventPhase) => void
  /** Shows the event as of this time. Default: now. */
  nowIso?: string
  /** The player's entry in the event. */
  ownEntry?: OwnEntryState
  /** Loads the player's entry again after an error. */
  onRetry?: () => void
  /** The seeded cup: null before the seeding, undefined until the cups are loaded. */
  cup?: SeededCup | null
}

const GUEST_ENTRY: OwnEntryState = { kind: 'guest' }

type EventColours = CSSProperties & Record<'--evt-primary' | '--evt-glow', string>

/** Details of an event: phases, bracket, prizes and the entry button. */
export function EventDetailView(props: EventDetailViewProps) {
  const { event, onBack, onEnter, onRetry, nowIso, ownEntry = GUEST_ENTRY, cup } = props
  const time = useEventTime(
    useMemo(() => [event], [event]),
    nowIso,
  )
  const isPhone = useMediaQuery(PHONE_LANDSCAPE)
  const [section, setSection] = useState<DetailSectionKey>('schedule')
  const [isRulesOpen, setRulesOpen] = useState(false)
  const status = displayedStatus(event, time, ownEntry, cup)
  const phase = currentPhaseOf(status)
  const phaseKey: PhaseKey | null = phase?.key ?? null
  const summary = summarizePrizePool(event)
  const prize = prizeHeadline(event, status, cup)
  const seededPairs = cup ? (cup.isCancelled ? 0 : cup.players / 2) : null
  const colours: EventColours = { '--evt-primary': event.palette.primary, '--evt-glow': event.palette.glow }
  return (
    <div
      className="edv-root premium-detail-stage"
      style={colours}
      data-testid="event-detail-view"
      data-phone-tab={section}
      data-phone={isPhone || undefined}
    >
      <DetailHeader
        event={event}
        status={eventStatusLabel(status)}
        prize={prize}
        isRulesOpen={isRulesOpen}
        isPhone={isPhone}
        onBack={onBack}
        onRules={() => setRulesOpen(true)}
      />
      <Tabs
        className="edv-tabs"
        label="Tournament sections"
        tabs={DETAIL_SECTIONS.map(({ key, label, aria }) => ({
          id: key,
          label,
          name: aria,
          testId: `event-detail-phone-tab-${key}`,
        }))}
        selected={section}
        onSelect={setSection}
        testId="event-detail-phone-tabs"
      />
      <SectionTrack
        isPhone={isPhone}
        active={section}
        onChange={setSection}
        sections={{
          schedule: <ScheduleSection {...{ event, summary, seededPairs }} currentPhaseKey={phaseKey} />,
          bracket: (
            <BracketSection
              event={event}
              seeding={seedingText(event, status)}
              capacityPairs={summary.capacityPairs}
              seededPairs={seededPairs}
              currentPhaseKey={phaseKey}
              isCancelled={cup?.isCancelled}
              hasPaid={ownEntry.kind === 'entered'}
            />
          ),
          rewards: <RewardsSection {...{ event, summary, prize, cup, isPhone }} />,
        }}
      />
      <EntryStrip
        step={entryStep({ event, status, ownEntry, cup })}
        onEnter={() => phase && onEnter?.(phase)}
        onRetry={onRetry}
      />
      {isRulesOpen && (
        <EventRulesDrawer event={event} economy={summary} prize={prize} onClose={() => setRulesOpen(false)} />
      )}
    </div>
  )
}
