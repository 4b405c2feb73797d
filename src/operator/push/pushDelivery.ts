/*
 * Fetches the push delivery statistics and turns them into texts for tiles. Raw rows pass through
 * a schema that turns counts sent as text into numbers, fills absent fields with 0 and renames the
 * fields for use in the code. The tile builder then picks the day and the week from the rows: the
 * weekly failure rate uses the week, the other tiles the day. It is free of side effects, so it
 * can be tested with plain rows.
 */
import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { UNKNOWN } from '../kpis/kpiFormats'
import { readableRows } from '../readableRows'

type WindowLabel = '24h' | '7d'

/** The backend may send large numbers as strings. */
function toDeliveryCount(value: unknown): number {
  if (typeof value === 'number') return value
  // For strings, "12.9" becomes 12 and "-3" becomes 0. Unreadable text parses to NaN, which `|| 0`
  // turns into 0.
  return Math.max(0, Number.parseInt(String(value ?? 0), 10) || 0)
}

function toOpenRatePct(value: unknown): number {
  if (typeof value === 'number') return value
  const rate = Number.parseFloat(String(value ?? 0))
  // A string is limited to 100 and rounded to two decimals, so "150" becomes 100 and "33.337"
  // becomes 33.34. NaN fails the comparison and ends up as 0 too.
  return rate >= 0 ? Math.round(Math.min(100, rate) * 100) / 100 : 0
}

const count = v.optional(v.pipe(v.unknown(), v.transform(toDeliveryCount)), 0)
/**
 * A row with another window label doesn't match, so it can't be mistaken for the day or the week.
 */
const windowSchema = v.pipe(
  v.object({
    window_label: v.picklist(['24h', '7d']),
    enqueued: count,
    sent: count,
    failed: count,
    opened: count,
    open_rate: v.optional(v.pipe(v.unknown(), v.transform(toOpenRatePct)), 0),
  }),
  v.transform(({ window_label, open_rate, ...counts }) => ({ window: window_label, openRate: open_rate, ...counts })),
)

/** Delivery statistics of one day or week. */
type PushDeliveryWindow = v.InferOutput<typeof windowSchema>
type PushDeliverySnapshot = readonly PushDeliveryWindow[]

/**
 * `client` lets tests supply their own backend.
 */
export const fetchPushDeliveryFunnel = (client?: ProcedureClient): Promise<ProcedureResult<PushDeliverySnapshot>> =>
  callProcedure('notification_delivery_funnel_v1', {}, readableRows(windowSchema), { client, resultShape: 'whole' })

/**
 * A window without a row counts as all zeros, so callers needn't handle its absence.
 */
const pickDeliveryWindow = (snapshot: PushDeliverySnapshot, label: WindowLabel): PushDeliveryWindow =>
  snapshot.find(({ window }) => window === label) ?? {
    window: label,
    enqueued: 0,
    sent: 0,
    failed: 0,
    opened: 0,
    openRate: 0,
  }

/**
 * Small rates keep one decimal, so 5.1 gives "5.1%" and 75 gives "75%".
 */
const formatDeliveryPct = (percent: number) => `${percent.toFixed(percent < 10 ? 1 : 0)}%`

/** Returns how many percent of the deliveries have failed. */
const failurePct = ({ sent, failed }: PushDeliveryWindow): number =>
  failed > 0 ? Math.round((failed / (sent + failed)) * 10_000) / 100 : 0

function outcomeText({ enqueued, sent, failed }: PushDeliveryWindow): string {
  if (enqueued + sent + failed === 0) return 'Nothing was queued'
  // Whatever is neither sent nor failed is still waiting: 7 enqueued and 5 sent leave 2. The lower
  // limit matters when more was sent or failed than enqueued in the window.
  const queuedCount = Math.max(0, enqueued - sent - failed)
  const outcomes = [
    failed > 0 && `${formatLocalCount(failed)} failed`,
    queuedCount > 0 && `${formatLocalCount(queuedCount)} still queued`,
  ]
  return outcomes.filter(Boolean).join(' · ') || 'All drained cleanly'
}

type PushDeliveryTile = { testId: string; label: string; value: string; sub: string; isWarning: boolean }

export function pushDeliveryTiles(snapshot: PushDeliverySnapshot): PushDeliveryTile[] {
  const day = pickDeliveryWindow(snapshot, '24h')
  const week = pickDeliveryWindow(snapshot, '7d')
  // Already rounded to two decimals when compared with the limit of 5, so 5.004 % counts as 5 and
  // gives no warning. The open rate is compared before it is formatted: 4.99 is displayed as
  // "5.0%" and still warns, provided at least 10 were sent.
  const failed = failurePct(week)
  return [
    {
      testId: 'founder-kpi-push-enqueued',
      label: 'Enqueued (24 h)',
      value: formatLocalCount(day.enqueued),
      sub: 'Rows created in notification_outbox',
      isWarning: false,
    },
    {
      testId: 'founder-kpi-push-sent',
      label: 'Sent (24 h)',
      value: formatLocalCount(day.sent),
      sub: outcomeText(day),
      isWarning: day.failed > 0 && day.failed > day.sent * 0.1,
    },
    {
      testId: 'founder-kpi-push-open-rate',
      label: 'Open rate (24 h)',
      value: day.sent > 0 ? formatDeliveryPct(day.openRate) : UNKNOWN,
      sub: `${formatLocalCount(day.opened)} opens of ${formatLocalCount(day.sent)} sent`,
      isWarning: day.sent >= 10 && day.openRate < 5,
    },
    {
      testId: 'founder-kpi-push-fail-rate',
      label: 'Failure rate (7 d)',
      value: formatDeliveryPct(failed),
      sub: `${formatLocalCount(week.failed)} failed of ${formatLocalCount(week.sent + week.failed)} deliveries`,
      isWarning: failed > 5,
    },
  ]
}
