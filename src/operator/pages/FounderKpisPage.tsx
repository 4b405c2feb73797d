/*
 * Shows the founder KPIs for a chosen window of days, spread over tabs. One backend call supplies
 * the summary for all tabs, and its state decides between the gate panel, a failure panel and the
 * tab panels. The window is kept in component state, whereas the tab is mirrored in the URL's
 * hash. Refreshing does two things: it reloads the summary and changes a key that is handed to the
 * panels.
 */
import { type KeyboardEvent, useEffect, useState } from 'react'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { Button } from '../../shell/controls/Button'
import { ConsoleFailure } from '../frame/ConsoleFailure'
import { ConsoleFrame, ConsoleHeader, FreshnessIndicator } from '../frame/ConsoleFrame'
import { GatePanel } from '../gate/GatePanel'
import { useOperator } from '../gate/useOperator'
import { fetchFounderKpiSummary, KPI_WINDOWS_DAYS, type KpiWindowDays } from '../kpis/founderKpiSnapshot'
import { KpiPanel } from '../kpis/KpiPanels'
import { formatDateTime } from '../kpis/kpiFormats'
import { FOUNDER_KPI_TABS, type KpiTabId, readKpiTabFromHash, tabAfterKey } from '../kpis/kpiTabs'
import './FounderKpisPage.css'

const DEFAULT_WINDOW_DAYS: KpiWindowDays = 7

export function FounderKpisPage() {
  const operator = useOperator()
  const { testerId } = operator
  const [days, setDays] = useState(DEFAULT_WINDOW_DAYS)
  const [tab, selectTab] = useTabInHash()
  const call = useBackendCall(testerId, () => fetchFounderKpiSummary(days))
  // Counts refreshes only to make `refreshKey` differ. With the tester's ID in front, the key also
  // changes when another operator signs in.
  const [refreshCount, setRefreshCount] = useState(0)
  // Both steps are needed: `reload` covers the summary, and the counter tells the panels, which
  // receive it through `refreshKey`, that a refresh was requested.
  const refresh = () => {
    setRefreshCount(refreshCount + 1)
    call.reload()
  }
  const view = operator.viewOf('kpis', call)
  // Any state of the call that carries a value counts, whatever its kind, but only for a viewer
  // with access. Everything below takes its figures from here, so a lost session hides them at
  // once.
  const snapshot = view.kind === 'tester' && 'value' in call ? call.value : undefined
  const isLoading = call.kind === 'loading'

  const header = (
    <ConsoleHeader
      testId="founder-kpis-header"
      back={{ to: '/lobby', label: '← Lobby', testId: 'founder-kpis-back' }}
      eyebrow="Operator console"
      title="Founder KPIs"
    >
      <FreshnessIndicator isOff={!snapshot}>{formatDateTime(snapshot?.generated_at)}</FreshnessIndicator>
    </ConsoleHeader>
  )
  // All hooks have run by this point, so returning early keeps their order intact.
  if (view.kind !== 'tester')
    return (
      <ConsoleFrame testId="founder-kpis-root" header={header}>
        <GatePanel page="kpis" view={view} operator={operator} />
      </ConsoleFrame>
    )

  // After a failure the tab bar disappears together with the panels it controls. The window picker
  // stays, so another window can be tried.
  const isFailed = call.kind === 'failed' || call.kind === 'unavailable'
  // The panels of all tabs are mounted together and `hidden` leaves one visible. This keeps the
  // state inside a panel when the tab changes, and each `aria-controls` in the tab bar points to
  // an element that exists.
  return (
    <ConsoleFrame
      testId="founder-kpis-root"
      header={header}
      footer={
        <footer className="v-bar console-foot" data-testid="founder-kpis-footer">
          <span>
            Window: <strong>{days === 1 ? 'Last 24 hours' : `Last ${days} days`}</strong>
            {snapshot &&
              `  ·  refreshed ${formatDateTime(snapshot.generated_at)}  ·  agg ${snapshot.aggregator_version}`}
            {snapshot?.unreadable && ` · not readable: ${snapshot.unreadable}`}
            <span> · Without testers, except for telemetry.</span>
            <span className="kpis-ornaments"> · Lines on tiles are drawings, not history.</span>
          </span>
          <Button size="small" disabled={isLoading} onClick={refresh} data-testid="founder-kpis-refresh-btn">
            {isLoading ? 'Refreshing…' : 'Refresh'}
          </Button>
        </footer>
      }
    >
      <div className="kpis-bar">
        <WindowPicker
          chosen={days}
          onChoose={(next) => {
            setDays(next)
            refresh()
          }}
        />
        {!isFailed && <KpiTabBar tab={tab} onSelect={selectTab} />}
      </div>
      {isFailed ? (
        <ConsoleFailure
          call={call}
          title="Couldn't load metrics"
          testId="founder-kpis-error-state"
          retryTestId="founder-kpis-retry-btn"
        />
      ) : (
        FOUNDER_KPI_TABS.map(({ id }) => (
          <div
            key={id}
            id={`fk-tabpanel-${id}`}
            className="v-body"
            role="tabpanel"
            aria-labelledby={`fk-tab-${id}`}
            hidden={id !== tab}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the content
            tabIndex={0}
            data-testid={`founder-kpis-tabpanel-${id}`}
          >
            <KpiPanel tab={id} snapshot={snapshot} isLoading={isLoading} refreshKey={`${testerId} ${refreshCount}`} />
          </div>
        ))
      )}
    </ConsoleFrame>
  )
}

type WindowPickerProps = { chosen: KpiWindowDays; onChoose: (days: KpiWindowDays) => void }

/**
 * Clicking the window that is already chosen calls `onChoose` too, which the page treats as a
 * refresh.
 */
const WindowPicker = ({ chosen, onChoose }: WindowPickerProps) => (
  <div className="v-tabs kpis-windows" role="group" aria-label="Window picker" data-testid="founder-kpis-window-picker">
    {KPI_WINDOWS_DAYS.map((days) => (
      <button
        key={days}
        type="button"
        aria-pressed={days === chosen}
        onClick={() => onChoose(days)}
        data-testid={`founder-kpis-window-${days}d`}
      >
        {days === 1 ? '24 h' : `${days} d`}
      </button>
    ))}
  </div>
)

type KpiTabBarProps = { tab: KpiTabId; onSelect: (tab: KpiTabId) => void }

/**
 * Follows the usual keyboard pattern for tabs: only the selected tab has `tabIndex` 0, so the Tab
 * key enters the bar once, and further keys move within it.
 */
function KpiTabBar({ tab, onSelect }: KpiTabBarProps) {
  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const next = tabAfterKey(tab, event.key)
    // Keys that don't lead to another tab keep their normal effect in the browser.
    if (!next) return
    event.preventDefault()
    onSelect(next)
    // Focus has to follow the selection, or the next key press would come from a button that is no
    // longer selected. It works before the new render, because an element with `tabIndex` -1 can
    // still be focused by script.
    event.currentTarget.querySelector<HTMLElement>(`[data-tab-id=${next}]`)?.focus()
  }
  return (
    <div
      className="kpis-tabs"
      role="tablist"
      aria-label="Dashboard sections"
      onKeyDown={onKeyDown}
      data-testid="founder-kpis-tabbar"
    >
      {FOUNDER_KPI_TABS.map(({ id, label }) => (
        <button
          key={id}
          id={`fk-tab-${id}`}
          type="button"
          role="tab"
          aria-selected={id === tab}
          aria-controls={`fk-tabpanel-${id}`}
          tabIndex={id === tab ? 0 : -1}
          data-tab-id={id}
          data-testid={`founder-kpis-tab-${id}`}
          onClick={() => onSelect(id)}
        >
          {label}
        </button>
      ))}
    </div>
  )
}

/**
 * Stores the selected tab in the URL's hash, so that links can open it. "Back" leaves the page instead of returning to
 * the previous tab.
 */
function useTabInHash(): [KpiTabId, (tab: KpiTabId) => void] {
  const [tab, setTab] = useState(() => readKpiTabFromHash(window.location.hash))
  // Covers changes of the hash that don't come from `select`, such as a link to another tab or an
  // edited address.
  useEffect(() => {
    const readTab = () => setTab(readKpiTabFromHash(window.location.hash))
    window.addEventListener('hashchange', readTab)
    return () => window.removeEventListener('hashchange', readTab)
  }, [])
  function select(next: KpiTabId) {
    // Needed because `replaceState` doesn't fire `hashchange`, so the listener above wouldn't
    // notice the new tab.
    setTab(next)
    // Hands over the existing `history.state`, since passing null would erase what the router may
    // keep in this history entry. Nothing is written if the hash already names the tab.
    if (window.location.hash !== `#${next}`) window.history.replaceState(window.history.state, '', `#${next}`)
  }
  return [tab, select]
}
