/*
 * Renders one KPI as a tile, either with a live figure or as a roadmap entry with a reason. The
 * value is formatted twice: the visible number follows the count animation, while the spoken one
 * is final at once.
 */
import { Fragment, useMemo } from 'react'
import { StatTile } from '../frame/StatTile'
import { KpiSparkline } from './KpiSparkline'
import { KPI_FORMATS, type KpiFormat, type KpiValue, UNKNOWN } from './kpiFormats'
import { buildSparklineSeries } from './sparkline'
import type { TileSubtext } from './tileSubtext'
import { useKpiCount } from './useKpiCount'

type KpiTileProps = {
  testId: string
  label: string
  /**
   * May be something other than a number. Such a value skips the animation and the sparkline and
   * goes straight to the formatter.
   */
  value: KpiValue
  format: KpiFormat
  isLoading: boolean
  sub?: TileSubtext
}

export function KpiTile({ testId, label, value, format, isLoading, sub }: KpiTileProps) {
  const formatValue = KPI_FORMATS[format]
  // Runs for unknown values too, since hooks can't be conditional; its result is then ignored.
  const animatedValue = useKpiCount(value)
  const series = useMemo(() => buildSparklineSeries(value), [value])
  const isKnown = typeof value === 'number'
  return (
    <StatTile
      testId={testId}
      label={label}
      value={isLoading ? '0' : formatValue(isKnown ? animatedValue : value)}
      valueTestId={`${testId}-num`}
      spokenValue={isLoading ? 'Loading' : formatValue(value)}
      isLoading={isLoading}
      sub={sub && <SubText line={sub} />}
    >
      {!isLoading && isKnown && <KpiSparkline series={series} />}
    </StatTile>
  )
}

/**
 * The parts have no id and are plain text without state, so the index is good enough as a key.
 */
const SubText = ({ line }: { line: TileSubtext }) =>
  line.map(({ kind, text }, index) => (
    <Fragment key={index}>
      {kind === 'text' && text}
      {kind === 'figure' && <b>{text}</b>}
      {kind === 'warning' && <span className="is-warn">{text}</span>}
    </Fragment>
  ))

export const KpiRoadmapTile = ({ label, reason, testId }: { label: string; reason: string; testId: string }) => (
  <StatTile
    testId={testId}
    label={label}
    layout="roadmap"
    value={UNKNOWN}
    sub={<span className="is-warn">{reason}</span>}
  />
)
