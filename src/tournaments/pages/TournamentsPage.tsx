/*
 * Chooses between two views by the address: a slug in `?event=` that is found in the calendar
 * opens the details of that event, and otherwise the hub with the schedule appears. Wallet, seeded
 * cups, own entries and the current time are read once by the page and handed down, so both views
 * work from the same values. A request to enter goes from the detail view to `usePhaseEntry`, and
 * the resulting dialogs are rendered next to the page shell. With the dev flag, the hub gets two
 * more pages that work on one shared demo tournament.
 */
import { type ReactNode, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { useServerClockOffset } from '../../shell/backend/useServerClockOffset'
import { CoinHud } from '../../shell/chrome/CoinHud'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { isDevFlag } from '../../shell/flags/isDevFlag'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { EVENT_CALENDAR, findCalendarEvent } from '../calendar/eventCalendar'
import { phaseStatusAt } from '../calendar/phaseStatus'
import { useEventTime } from '../calendar/useEventTime'
import { DefinitionDetail } from '../definitions/DefinitionDetail'
import { DefinitionOverview } from '../definitions/DefinitionOverview'
import { TournamentModesTeaser } from '../definitions/TournamentModesTeaser'
import { NO_CASH_TEXT } from '../definitions/tournamentTexts'
import { DemoBracket } from '../demo/DemoBracket'
import { DemoRegistration } from '../demo/DemoRegistration'
import { useDemoTournament } from '../demo/useDemoTournament'
import { EventDetailView } from '../detail/EventDetailView'
import type { OwnEntryState } from '../entry/ownCups'
import { useOwnCups } from '../entry/useOwnCups'
import { usePhaseEntry } from '../entry/usePhaseEntry'
import { type SeededCups, seededCupOf, useSeededCups } from '../liveBracket/useSeededCups'
import { EventScheduleHub } from '../schedule/EventScheduleHub'
import { isSeasonOver } from '../schedule/hubStatus'
import './TournamentsPage.css'

/** The season's tournaments. With `?event=` the page shows the details of one. */
export function TournamentsPage() {
  useMusicTrack('tournament_theme_loop')
  const { routes } = currentProduct()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  // The query gives null for a missing parameter, while the lookup is handed a string in either
  // case. Without a match the page falls back to the hub.
  const event = findCalendarEvent(query.get('event') ?? '')
  const { close } = useOpenPart(event?.slug)
  // Null stands for the schedule, an id for the details of that definition. The state is held here
  // and not in the hub because the dock below depends on it too.
  const [definitionId, setDefinitionId] = useState<string | null>(null)
  const wallet = usePlayerWallet()
  const cups = useSeededCups()
  // The order of these hooks follows their inputs: own cups need the wallet and the seeded cups,
  // and the entry needs the event, the time and the own cups. They also run while no event is
  // open, since hooks must not be called conditionally.
  const ownCups = useOwnCups(wallet, cups)
  // The second argument would fix the time; leaving it undefined lets the clock run, corrected by
  // the server's offset.
  const nowIso = useEventTime(EVENT_CALENDAR, undefined, useServerClockOffset())
  const entry = usePhaseEntry(event, nowIso, wallet, ownCups)
  // The inner `event` shadows the opened one, so the whole calendar is judged whichever event is
  // open. Once the season is over, the subtitle drops the entry price and keeps the note about
  // in-game rewards.
  const isOver = isSeasonOver(EVENT_CALENDAR.map((event) => phaseStatusAt(event, nowIso)))
  // One value both tells the shell about the dock and renders it, so the two cannot disagree.
  // Event details and definition details go without a dock.
  const hasDock = !event && definitionId === null
  // The slug is the key of the detail view, so a change from one event to another mounts a new
  // view and no local state is carried over.
  return (
    <>
      <PremiumPageShell
        title="Tournaments"
        subtitle={`${isOver ? '' : `${formatCount(CUP_ENTRY_COINS)} coins a player for each cup. `}In-game rewards only.`}
        backTo={routes.lobby}
        noScroll
        hasBottomDock={hasDock}
        testId="tournaments-page"
        actions={
          <CoinHud coins={wallet.balance} onTopUp={() => navigate(routes.store)} testId="tournaments-coin-hud" />
        }
      >
        {event ? (
          <div className="tour-event" data-testid="tournaments-page-event-detail">
            <EventDetailView
              key={event.slug}
              event={event}
              nowIso={nowIso}
              ownEntry={ownCups.entryStateIn(event.slug)}
              onRetry={ownCups.reload}
              cup={seededCupOf(cups, event.slug)}
              onBack={close}
              onEnter={entry.requestEntry}
            />
          </div>
        ) : (
          <TournamentHub
            nowIso={nowIso}
            cups={cups}
            entryStateIn={ownCups.entryStateIn}
            isDev={isDevFlag(query.get('dev'))}
            definitionId={definitionId}
            onDefinition={setDefinitionId}
          />
        )}
        {hasDock && <PremiumBottomDock activeRoute={routes.tournaments} testId="tournaments-premium-dock" />}
      </PremiumPageShell>
      {entry.dialogs}
    </>
  )
}

type TournamentHubProps = {
  nowIso: string
  cups: SeededCups | undefined
  /**
   * Must accept the slug of each calendar event, because the schedule asks for all of its cards.
   */
  entryStateIn: (slug: string) => OwnEntryState
  isDev: boolean
  definitionId: string | null
  /**
   * Called with an id to open a definition and with null to return to the schedule. The hub keeps
   * no copy; it changes when the page passes the new id back.
   */
  onDefinition: (id: string | null) => void
}

function TournamentHub({ nowIso, cups, entryStateIn, isDev, definitionId, onDefinition }: TournamentHubProps) {
  // The hook runs without the dev flag as well, because the detail view takes its definition from
  // it. Details, registration and bracket share this one object; a second call would give the dev
  // pages a separate state.
  const demo = useDemoTournament(definitionId ?? undefined)
  // The demo's status reaches the detail view only with the dev flag, the same condition that adds
  // the registration and bracket pages.
  return (
    <LandscapePages totalLabel="Tournaments" testId="tournaments-pager" chromeless>
      <LandscapePage testId="tournaments-page-hub">
        <div hidden aria-hidden="true" data-testid="tournaments-design-header" />
        <p hidden aria-hidden="true" data-testid="tournaments-intro">
          {NO_CASH_TEXT}
        </p>
        {definitionId === null ? (
          <>
            <EventScheduleHub nowIso={nowIso} cups={cups} entryStateIn={entryStateIn} />
            <HiddenSections name="tournament-modes-teaser-archived">
              <TournamentModesTeaser />
            </HiddenSections>
            <HiddenSections name="tournaments-hub">
              <DefinitionOverview onSelect={onDefinition} />
            </HiddenSections>
          </>
        ) : (
          <DefinitionDetail
            definition={demo.definition}
            demoStatus={isDev ? demo.state.status : undefined}
            onBack={() => onDefinition(null)}
          />
        )}
      </LandscapePage>
      {isDev && (
        <LandscapePage testId="tournaments-page-actions">
          <DemoRegistration demo={demo} />
        </LandscapePage>
      )}
      {isDev && (
        <LandscapePage testId="tournaments-page-bracket">
          <DemoBracket demo={demo} />
        </LandscapePage>
      )}
    </LandscapePages>
  )
}

/** Renders its children invisibly, for tournament types that are not available yet. */
const HiddenSections = ({ name, children }: { name: string; children: ReactNode }) => (
  <div hidden aria-hidden="true" data-source-grep-stub={name}>
    {children}
  </div>
)
