/*
 * Loads the push delivery statistics and draws them as a row of tiles. It makes its own backend
 * call, separate from its parent's, and gets the finished texts and warning flags from
 * `pushDeliveryTiles`. While there is no value, the same tiles appear with placeholders, so the
 * layout doesn't jump.
 */
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { StatGrid, StatTile } from '../frame/StatTile'
import { UNKNOWN } from '../kpis/kpiFormats'
import { fetchPushDeliveryFunnel, pushDeliveryTiles } from './pushDelivery'

/** Delivery statistics of push notifications. Reloaded when `refreshKey` changes. */
export function PushDeliverySection({ refreshKey }: { refreshKey: string }) {
  const call = useBackendCall(refreshKey, fetchPushDeliveryFunnel)
  // Someone without permission sees no section at all. After other failures it stays, with
  // placeholders.
  if (call.kind === 'failed' && call.reason === 'forbidden') return null
  // An empty list still yields all tiles, filled with zeros. Hence each use below checks
  // `snapshot`, or missing data would look like a real zero.
  const snapshot = 'value' in call ? call.value : undefined
  return (
    <section aria-label="Push delivery KPIs" data-testid="founder-kpi-push-delivery-section">
      <header className="console-panel-head">
        <h2>Push delivery</h2>
        <span className="console-eyebrow">{call.kind === 'loading' ? 'Loading…' : 'Last 24 h · 7 d'}</span>
      </header>
      <StatGrid label="Push delivery" columns={4}>
        {pushDeliveryTiles(snapshot ?? []).map(({ testId, label, value, sub, isWarning }) => (
          <StatTile
            key={testId}
            testId={testId}
            label={label}
            value={snapshot ? value : UNKNOWN}
            valueTestId={`${testId}-value`}
            layout={snapshot && isWarning ? 'warning' : undefined}
            sub={snapshot ? sub : 'No figures yet'}
          />
        ))}
      </StatGrid>
    </section>
  )
}
