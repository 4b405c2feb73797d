/*
 * Shows operators how active the linked testers are inside the app, polling one backend snapshot
 * each minute. The operator's gate judges the same call that delivers the snapshot, and the
 * snapshot is used only after the gate has let the viewer through. From there, the state of the
 * call picks the body: a failure panel, an empty notice, or tiles with grid and roster. The
 * verdict banner and the scope note stay above all three.
 */
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { Button } from '../../shell/controls/Button'
import { Card, Chip } from '../../shell/controls/Card'
import { CohortDayGrid, CohortRoster } from '../closedTesting/CohortActivity'
import { CohortTiles } from '../closedTesting/CohortTiles'
import {
  type ClosedTestingSnapshot,
  COHORT_WINDOW_DAYS,
  fetchClosedTestingCohort,
} from '../closedTesting/closedTestingSnapshot'
import { cohortVerdictSubline, VERDICTS } from '../closedTesting/cohortTexts'
import { ConsoleFailure } from '../frame/ConsoleFailure'
import { ConsoleFrame, ConsoleHeader, FreshnessIndicator } from '../frame/ConsoleFrame'
import { GatePanel } from '../gate/GatePanel'
import { useOperator } from '../gate/useOperator'
import { formatDateTime } from '../kpis/kpiFormats'
import '../gate/GatePanel.css'
import './ClosedTestingMonitorPage.css'

/**
 * The pill, the footer and the empty notice spell out "60s" as fixed text, so they have to be
 * changed together with this interval.
 */
const COHORT_REFRESH_MS = 60_000

export function ClosedTestingMonitorPage() {
  const operator = useOperator()
  // Keyed by the tester's ID, so the data belongs to one signed-in operator. The manual Refresh
  // buttons all use the `reload` of this same call.
  const call = useBackendCall(operator.testerId, fetchClosedTestingCohort, { everyMs: COHORT_REFRESH_MS })
  const view = operator.viewOf('closed-testing', call)
  const hasAccess = view.kind === 'tester'
  // Access is checked before the value is read. If the session ends while the page is open, the
  // roster with its email addresses disappears on the next render, even if the call still holds
  // it. The parts below rely on this variable and should not read `call.value` themselves.
  const cohort = hasAccess && 'value' in call ? call.value : undefined

  // Built before the gate's early return because both outcomes use it. Without access it keeps the
  // title and the way back, but drops the pill and the Refresh button, and the freshness indicator
  // is off.
  const header = (
    <ConsoleHeader
      testId="founder-closed-testing-header"
      back={{ to: '/lobby', label: '← Lobby', testId: 'founder-closed-testing-back' }}
      eyebrow="Operator console · internal app activity"
      title="Internal Activity Monitor"
    >
      {hasAccess && (
        <Chip className="cohort-pill" data-testid="founder-closed-testing-refresh-pill">
          Refreshing every 60s
        </Chip>
      )}
      <FreshnessIndicator isOff={!cohort}>{formatDateTime(cohort?.generated_at)}</FreshnessIndicator>
      {hasAccess && (
        <Button size="small" onClick={call.reload} data-testid="founder-closed-testing-header-refresh">
          Refresh
        </Button>
      )}
    </ConsoleHeader>
  )
  if (!hasAccess)
    return (
      <ConsoleFrame testId="founder-closed-testing-root" header={header}>
        <GatePanel page="closed-testing" view={view} operator={operator} />
      </ConsoleFrame>
    )

  const isLoading = call.kind === 'loading'
  // Two kinds count as failure here, and both lead to the panel with the retry button.
  const isFailed = call.kind === 'failed' || call.kind === 'unavailable'
  // The order of the cases in the body matters. Failure comes first, so an older cohort isn't
  // shown as if it were current. The empty notice needs a loaded cohort of size 0; while loading,
  // `cohort` is undefined, which is not equal to 0, so the last case applies and the tiles are
  // drawn without data, while grid and roster wait for the cohort.
  return (
    <ConsoleFrame
      testId="founder-closed-testing-root"
      header={header}
      footer={
        <footer className="v-bar console-foot" data-testid="founder-closed-testing-footer">
          <span>
            Window: <strong>last {COHORT_WINDOW_DAYS} d</strong>
            {cohort && `  ·  refreshed ${formatDateTime(cohort.generated_at)}`}
            {'  ·  auto-refresh every 60s'}
          </span>
          <Button
            size="small"
            disabled={isLoading}
            onClick={call.reload}
            data-testid="founder-closed-testing-refresh-btn"
          >
            {isLoading ? 'Refreshing…' : 'Refresh'}
          </Button>
        </footer>
      }
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the content */}
      <div className="v-body" role="region" aria-label="Tester activity" tabIndex={0}>
        <div className="cohort-head">
          <VerdictBanner cohort={cohort} isFailed={isFailed} />
          <ScopeNote />
        </div>
        {isFailed ? (
          <ConsoleFailure
            call={call}
            title="Couldn't load cohort"
            testId="founder-closed-testing-error-state"
            retryTestId="founder-closed-testing-retry-btn"
          />
        ) : cohort?.cohort_size === 0 ? (
          <NoTestersYet onRefresh={call.reload} />
        ) : (
          <>
            <CohortTiles cohort={cohort} />
            {cohort && <CohortDayGrid cohort={cohort} />}
            {cohort && <CohortRoster cohort={cohort} />}
          </>
        )}
      </div>
    </ConsoleFrame>
  )
}

/**
 * Together the two props describe three states: a cohort is there, the call has failed, or
 * neither, which means that the first answer is still awaited.
 */
type VerdictBannerProps = { cohort: ClosedTestingSnapshot | undefined; isFailed: boolean }

/**
 * A cohort takes precedence over `isFailed`, so a verdict that is still available stays visible
 * above the failure panel. Without a cohort there is no tone class and no subline, which keeps
 * "Not known" and "Loading…" neutral.
 */
const VerdictBanner = ({ cohort, isFailed }: VerdictBannerProps) => (
  <section
    className={`v-card console-panel cohort-verdict ${cohort ? VERDICTS[cohort.verdict].tone : ''}`}
    aria-label="Internal activity verdict"
    data-verdict={cohort?.verdict}
    data-testid="founder-closed-testing-verdict"
  >
    <i className="console-lamp" aria-hidden="true" />
    <strong>{cohort ? VERDICTS[cohort.verdict].text : isFailed ? 'Not known' : 'Loading…'}</strong>
    {cohort && <span className="v-note">{cohortVerdictSubline(cohort)}</span>}
  </section>
)

/**
 * Depends on no data, so the note is also there while loading and after a failure.
 */
const ScopeNote = () => (
  <aside
    className="cohort-scope"
    role="note"
    aria-label="What this dashboard shows"
    data-testid="founder-closed-testing-scope-banner"
  >
    <p>
      <b>Internal app activity only.</b> This dashboard shows in-app activity captured by Velmora 304 through its own
      backend analytics. It is <b>not</b> the official Google Play closed-testing tester-progress counter. To verify
      official closed-testing progress, open{' '}
      <b>Play Console → Dashboard → Closed testing progress / Apply for production</b> requirements.
    </p>
  </aside>
)

/**
 * Rendered only for a loaded cohort of size 0. `onRefresh` is the page's `reload`, so it asks for
 * the same snapshot as the timer does.
 */
const NoTestersYet = ({ onRefresh }: { onRefresh: () => void }) => (
  <Card className="gate-panel cohort-empty" data-testid="founder-closed-testing-empty">
    <h2 className="v-heading">No in-app activity yet</h2>
    <p>
      No linked testers have opened the app in the current analytics window. This is our own observation — it does{' '}
      <b>not</b> tell you whether testers are listed against the Play Console closed-testing track. For that, open Play
      Console → Dashboard → Closed testing.
    </p>
    <p>The dashboard refreshes automatically every 60s; tap Refresh to re-query our analytics now.</p>
    <Button tone="gold" onClick={onRefresh} data-testid="founder-closed-testing-empty-refresh">
      Refresh
    </Button>
  </Card>
)
