/*
 * Renders the four views of the ads console: overview, kill switches, holdout and event funnel.
 * They receive the same `controls` object and keep no copy of its values. Inputs send partial
 * changes through `controls.edit` and show what comes back in `controls.pending`, so they stay
 * disabled until that exists. Nothing is saved by an input itself: the kill and holdout views end
 * with the same apply button, which calls `controls.apply`.
 */
import { useId } from 'react'
import { Button } from '../../shell/controls/Button'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { LIVE_PLACEMENT_IDS } from './serveEdits'
import type { AdsConsole } from './useAdsConsole'
import '../../shell/controls/layout.css'
import './AdsViews.css'

type ViewProps = { controls: AdsConsole }

/**
 * The line about unsaved changes or a configuration in sync waits for `pending`, because neither
 * statement can be made before the configuration is known.
 */
export const OverviewView = ({ controls }: ViewProps) => (
  <div className="ads-overview">
    <p>
      <b>Tap any tile above</b> to open the kill switch, the holdout cohort or the 24-hour funnel pivot. Every operator
      write leaves a row in <code>ad_serve_config_audit</code> and takes effect within seconds, because the server
      re-reads <code>ad_serve_config</code> on every grant request.
    </p>
    <Notices controls={controls} />
    {controls.pending && (
      <p className={controls.isDirty ? 'is-warn' : undefined}>
        {controls.isDirty
          ? 'Unsaved changes · open Kill Switch or Holdout to apply'
          : 'Configuration in sync with server'}
      </p>
    )}
  </div>
)

/**
 * The text is the React key, so two notices with the same text must not be listed together. The
 * container is rendered even when empty, because screen readers announce text that is added to an
 * existing status region. Only the first notice carries `testId`, so a lookup by it finds a single
 * element.
 */
const Notices = ({ controls: { notices }, testId }: ViewProps & { testId?: string }) => (
  <span className="ads-notices" role="status">
    {notices.map(({ tone, text }, index) => (
      <span key={text} data-tone={tone} data-testid={index === 0 ? testId : undefined}>
        {text}
      </span>
    ))}
  </span>
)

/**
 * Notices take precedence over the hint about unsaved changes, which appears only while the list
 * is empty. Without edits there is nothing to apply, so the button is disabled.
 */
const ActionNotice = ({ controls, noticeTestId }: ViewProps & { noticeTestId?: string }) => (
  <div className="ads-actions">
    <Notices controls={controls} testId={noticeTestId} />
    {controls.notices.length === 0 && controls.isDirty && <span className="is-warn">Unsaved changes</span>}
    <Button
      tone="gold"
      busy={controls.isSaving}
      disabled={!controls.isDirty}
      onClick={() => void controls.apply()}
      data-testid="fa-apply"
    >
      {controls.isSaving ? 'Saving…' : 'Apply changes'}
    </Button>
  </div>
)

type KillRowProps = {
  testId: string
  label: string
  text: string
  /** True if these ads have been stopped. Undefined until the configuration has been loaded. */
  isKilled: boolean | undefined
  /**
   * Only marks the row in the markup. What the switch stops is decided by `onChange`.
   */
  isGlobal?: boolean
  onChange: (isKilled: boolean) => void
}

/**
 * The row has no state: a click reports the opposite of `isKilled`, and the switch changes once
 * the parent passes the new value back. While the value is undefined, the button reads OFF but is
 * disabled, so nobody can toggle a state that is not known yet.
 */
function KillRow({ testId, label, text, isKilled, isGlobal, onChange }: KillRowProps) {
  // The label and the button get ids from this one, so that the button is named by both texts: a
  // screen reader reads "Global kill ON" instead of only "ON".
  const id = useId()
  return (
    <li className="v-row" data-killed={isKilled || undefined} data-global={isGlobal}>
      <span>
        <b className="v-line" id={id}>
          {label}
        </b>
        <small>{text}</small>
      </span>
      <Button
        id={`${id}-switch`}
        size="small"
        tone={isKilled ? 'danger' : 'quiet'}
        aria-pressed={isKilled}
        aria-labelledby={`${id} ${id}-switch`}
        disabled={isKilled === undefined}
        onClick={() => onChange(!isKilled)}
        data-testid={testId}
      >
        {isKilled ? 'ON' : 'OFF'}
      </Button>
    </li>
  )
}

/**
 * Each row sends just its own value. Stopping a placement `a` sends `{ killed: { a: true } }`, a
 * partial change of the kind that `useAdServingControls` merges with earlier ones. The global
 * switch does not touch the switches of the single placements.
 */
export const KillView = ({ controls }: ViewProps) => (
  <>
    <ul className="ads-kill" data-testid="fa-kill-list">
      <KillRow
        testId="fa-toggle-global"
        label="Global kill"
        text="Stops ALL placements. Use only for an emergency."
        isGlobal
        isKilled={controls.pending?.isGlobalKill}
        onChange={(isGlobalKill) => controls.edit({ isGlobalKill })}
      />
      {LIVE_PLACEMENT_IDS.map((id) => (
        <KillRow
          key={id}
          testId={`fa-toggle-pp-${id}`}
          label={id}
          text="Per-placement kill — others keep serving."
          isKilled={controls.pending?.killed[id]}
          onChange={(isKilled) => controls.edit({ killed: { [id]: isKilled } })}
        />
      ))}
    </ul>
    <ActionNotice controls={controls} noticeTestId="fa-status" />
  </>
)

/**
 * Until the configuration is loaded, the slider rests at 0 but the output shows a dash, so that 0
 * is not mistaken for the real percentage. The slider delivers text, and parsing turns "5" into 5;
 * `unsavedEdits` compares strictly, so an unparsed "5" would never equal a loaded 5.
 */
export function HoldoutView({ controls }: ViewProps) {
  const id = useId()
  const { pending, edit } = controls
  return (
    <>
      <div className="ads-field">
        <label htmlFor={`${id}-percent`}>
          <b>Holdout percent</b>
          <small>0 = no holdout · 100 = all users in holdout · deterministic per user</small>
        </label>
        <span className="ads-slider">
          <input
            id={`${id}-percent`}
            type="range"
            min={0}
            max={100}
            step={1}
            disabled={!pending}
            value={pending?.holdoutPercent ?? 0}
            onChange={(event) => edit({ holdoutPercent: Number.parseInt(event.target.value, 10) })}
            data-testid="fa-holdout-slider"
          />
          <output htmlFor={`${id}-percent`}>{pending ? `${pending.holdoutPercent}%` : '—'}</output>
        </span>
      </div>
      <div className="ads-field">
        <label htmlFor={`${id}-note`}>
          <b>Operator note · audit row context</b>
        </label>
        <textarea
          id={`${id}-note`}
          className="v-input"
          rows={3}
          disabled={!pending}
          placeholder="Why this change? e.g. 5% soak test on · ad network outage · closing for review"
          value={pending?.note ?? ''}
          onChange={(event) => edit({ note: event.target.value })}
          data-testid="fa-operator-notes"
        />
      </div>
      <ActionNotice controls={controls} />
    </>
  )
}

/**
 * The order must match the cells of the rows in `FunnelView`. The texts are also React keys, so
 * they must differ.
 */
const FUNNEL_COLUMNS = ['Placement', 'Event', 'Platform', 'Events', 'Coins']

/**
 * A missing list and an empty one both lead to the text instead of the table. The row key joins
 * placement, event and platform, so the data should hold one row for each such combination.
 */
export const FunnelView = ({ controls }: ViewProps) => (
  <>
    <div className="ads-funnel" data-testid="fa-funnel-wrap">
      {controls.rows?.length ? (
        <table className="console-table" data-testid="fa-funnel-table">
          <thead>
            <tr>
              {FUNNEL_COLUMNS.map((column) => (
                <th key={column} scope="col">
                  {column}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {controls.rows.map((row) => (
              <tr key={`${row.placement_id} ${row.event_kind} ${row.platform}`}>
                <td>{row.placement_id}</td>
                <td>{row.event_kind}</td>
                <td>{row.platform}</td>
                <td>{formatLocalCount(row.events)}</td>
                <td>{formatLocalCount(row.coins_granted)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      ) : (
        <p>{emptyFunnelText(controls)}</p>
      )}
    </div>
    <div className="ads-actions">
      <Notices controls={controls} />
      <span>Pivoted by placement · event_kind · platform — auto-refresh 60 s · without testers</span>
      <Button size="small" disabled={controls.isLoading} onClick={controls.reload} data-testid="fa-refresh">
        {controls.isLoading ? 'Loading…' : 'Refresh'}
      </Button>
    </div>
  </>
)

/**
 * Loading is checked first, so the other two texts appear only when no request is running. An
 * empty list then means that the backend has answered without events, while a missing list means
 * that there is no answer to show.
 */
function emptyFunnelText({ rows, isLoading }: AdsConsole): string {
  if (isLoading) return 'Loading…'
  return rows ? 'No events recorded in the last 24 hours.' : 'The events can’t be read right now.'
}
