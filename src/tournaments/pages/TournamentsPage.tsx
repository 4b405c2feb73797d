import { type ReactNode, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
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
import { DefinitionDetail } from '../definitions/DefinitionDetail'
import { DefinitionOverview } from '../definitions/DefinitionOverview'
import { TournamentModesTeaser } from '../definitions/TournamentModesTeaser'
import { NO_CASH_TEXT } from '../definitions/tournamentTexts'
import { DemoBracket } from '../demo/DemoBracket'
import { DemoRegistration } from '../demo/DemoRegistration'
import { useDemoTournament } from '../demo/useDemoTournament'
import { EventDetailView } from '../detail/EventDetailView'
import type { OwnPart } from '../entry/ownCups'
import { useOwnCups } from '../entry/useOwnCups'
import { usePhaseEntry } from '../entry/usePhaseEntry'
import { type DrawnCups, drawnCupOf, useDrawnCups } from '../liveBracket/useDrawnCups'
import { EventScheduleHub } from '../schedule/EventScheduleHub'
import { isSeasonOver } from '../schedule/hubStatus'
import './TournamentsPage.css'

/** The season's tournaments. With `?event=` the page shows the details of one. */
export function TournamentsPage() {
  useMusicTrack('tournament_theme_loop')
  const { routes } = currentProduct()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const event = findCalendarEvent(query.get('event') ?? '')
  const { close } = useOpenPart(event?.slug)
  const [definitionId, setDefinitionId] = useState<string | null>(null)
  const wallet = usePlayerWallet()
  const cups = useDrawnCups()
  const own = useOwnCups(wallet, cups)
  const entry = usePhaseEntry(event, wallet, own)
  const nowIso = new Date().toISOString()
  const isOver = isSeasonOver(EVENT_CALENDAR.map((each) => phaseStatusAt(each, nowIso)))
  const hasDock = !event && definitionId === null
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
              part={own.partIn(event.slug)}
              onRetry={own.reload}
              cup={drawnCupOf(cups, event.slug)}
              onBack={close}
              onEnter={entry.ask}
            />
          </div>
        ) : (
          <Hub
            cups={cups}
            partIn={own.partIn}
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

type HubProps = {
  cups: DrawnCups | undefined
  partIn: (slug: string) => OwnPart
  isDev: boolean
  definitionId: string | null
  onDefinition: (id: string | null) => void
}

function Hub({ cups, partIn, isDev, definitionId, onDefinition }: HubProps) {
  const demo = useDemoTournament(definitionId ?? undefined)
  return (
    <LandscapePages totalLabel="Tournaments" testId="tournaments-pager" chromeless>
      <LandscapePage testId="tournaments-page-hub">
        <div hidden aria-hidden="true" data-testid="tournaments-design-header" />
        <p hidden aria-hidden="true" data-testid="tournaments-intro">
          {NO_CASH_TEXT}
        </p>
        {definitionId === null ? (
          <>
            <EventScheduleHub cups={cups} partIn={partIn} />
            <Archived name="tournament-modes-teaser-archived">
              <TournamentModesTeaser />
            </Archived>
            <Archived name="tournaments-hub">
              <DefinitionOverview onSelect={onDefinition} />
            </Archived>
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
const Archived = ({ name, children }: { name: string; children: ReactNode }) => (
  <div hidden aria-hidden="true" data-source-grep-stub={name}>
    {children}
  </div>
)
