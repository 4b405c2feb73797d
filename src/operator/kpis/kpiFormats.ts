import { formatCount } from '../../shell/texts/numberTexts'
import type { FounderKpiSnapshot } from './founderKpiSnapshot'

export const UNKNOWN = '—'
export type Figure = number | null | undefined

/** Unknown values are shown as a dash. */
const written = (write: (value: number) => string) => (value: Figure) =>
  typeof value === 'number' && Number.isFinite(value) ? write(value) : UNKNOWN

// Adding 0 turns -0 into 0. The animation passes through -0 on its way to a negative number.
export const formatKpiInt = written((value) => formatCount(Math.round(value) + 0))
export const formatKpiPct = written((value) => `${value.toFixed(1)}%`)
export const formatKpiRatio = written((value) => value.toFixed(2))
export const formatWholePct = written((value) => `${value.toFixed(0)}%`)
export const formatUsdCents = written((cents) => {
  if (cents <= 0) return '$0.00'
  if (cents < 100) return '<$1'
  const [dollars, rest] = (cents / 100).toFixed(2).split('.')
  return `$${formatCount(Number(dollars))}.${rest}`
})

export type KpiFormat = 'int' | 'pct' | 'ratio' | 'usd_cents'
export const KPI_FORMATS: Readonly<Record<KpiFormat, (value: Figure) => string>> = {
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
  const shown = name.length > 14 ? `${name.slice(0, 13)}…` : name
  const revenue = snapshot.revenue_usd_cents_top_pack
  return [shown, snapshot.top_pack_count, ...(revenue > 0 ? [formatUsdCents(revenue)] : [])].join(' · ')
}

const MOMENT: Intl.DateTimeFormatOptions = { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' }

/** Formats the time of the backend's snapshot in the device's locale. */
export function formatMoment(at: string | undefined): string {
  const date = new Date(at ?? '')
  return Number.isNaN(date.getTime()) ? UNKNOWN : date.toLocaleString(undefined, MOMENT)
}
