import { formatCount } from '../../shell/texts/numberTexts'
import type { FounderKpiSnapshot } from './founderKpiSnapshot'

export const UNKNOWN = '—'
export type KpiValue = number | null | undefined

/** Unknown values are shown as a dash. */
const formatNumber = (formatKnown: (value: number) => string) => (value: KpiValue) =>
  typeof value === 'number' && Number.isFinite(value) ? formatKnown(value) : UNKNOWN

// Adding 0 turns -0 into 0. The animation passes through -0 on its way to a negative number.
export const formatKpiInt = formatNumber((value) => formatCount(Math.round(value) + 0))
export const formatKpiPct = formatNumber((value) => `${value.toFixed(1)}%`)
export const formatKpiRatio = formatNumber((value) => value.toFixed(2))
export const formatWholePct = formatNumber((value) => `${value.toFixed(0)}%`)
export const formatUsdCents = formatNumber((cents) => {
  if (cents <= 0) return '$0.00'
  if (cents < 100) return '<$1'
  const [dollars, centDigits] = (cents / 100).toFixed(2).split('.')
  return `$${formatCount(Number(dollars))}.${centDigits}`
})

export type KpiFormat = 'int' | 'pct' | 'ratio' | 'usd_cents'
export const KPI_FORMATS: Readonly<Record<KpiFormat, (value: KpiValue) => string>> = {
  int: formatKpiInt,
  pct: formatKpiPct,
  ratio: formatKpiRatio,
  usd_cents: formatUsdCents,
}

/** Removes the version from the end of a product id. */
export const productName = (productId: string) => productId.replace(/_v\d+$/, '')

export function topPackLabel(snapshot: FounderKpiSnapshot | undefined): string {
  if (!snapshot?.top_pack_product_id) return UNKNOWN
  const name = productName(snapshot.top_pack_product_id)
  const shortName = name.length > 14 ? `${name.slice(0, 13)}…` : name
  const revenue = snapshot.revenue_usd_cents_top_pack
  return [shortName, snapshot.top_pack_count, ...(revenue > 0 ? [formatUsdCents(revenue)] : [])].join(' · ')
}

const DATE_TIME_FORMAT: Intl.DateTimeFormatOptions = {
  month: 'short',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
}

/** Formats the time of the backend's snapshot in the device's locale. */
export function formatDateTime(at: string | undefined): string {
  const date = new Date(at ?? '')
  return Number.isNaN(date.getTime()) ? UNKNOWN : date.toLocaleString(undefined, DATE_TIME_FORMAT)
}
