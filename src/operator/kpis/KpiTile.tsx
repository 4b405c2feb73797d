import { Fragment, useMemo } from 'react'
import { FigureTile } from '../frame/FigureTile'
import { KpiSparkline } from './KpiSparkline'
import { type Figure, KPI_FORMATS, type KpiFormat, UNKNOWN } from './kpiFormats'
import { buildSparklineSeries } from './sparkline'
import type { SubLine } from './subLine'
import { useKpiCount } from './useKpiCount'

type KpiTileProps = {
  testId: string
  label: string
  value: Figure
  format: KpiFormat
  isLoading: boolean
  sub?: SubLine
}

export function KpiTile({ testId, label, value, format, isLoading, sub }: KpiTileProps) {
  const write = KPI_FORMATS[format]
  const counted = useKpiCount(value)
  const series = useMemo(() => buildSparklineSeries(value), [value])
  const isKnown = typeof value === 'number'
  return (
    <FigureTile
      testId={testId}
      label={label}
      figure={isLoading ? '0' : write(isKnown ? counted : value)}
      figureTestId={`${testId}-num`}
      spokenFigure={isLoading ? 'Loading' : write(value)}
      isLoading={isLoading}
      sub={sub && <SubText line={sub} />}
    >
      {!isLoading && isKnown && <KpiSparkline series={series} />}
    </FigureTile>
  )
}

const SubText = ({ line }: { line: SubLine }) =>
  line.map(({ kind, text }, index) => (
    <Fragment key={index}>
      {kind === 'text' && text}
      {kind === 'figure' && <b>{text}</b>}
      {kind === 'warning' && <span className="is-warn">{text}</span>}
    </Fragment>
  ))

export const KpiRoadmapTile = ({ label, reason, testId }: { label: string; reason: string; testId: string }) => (
  <FigureTile
    testId={testId}
    label={label}
    look="roadmap"
    figure={UNKNOWN}
    sub={<span className="is-warn">Unlocks post-launch · {reason}</span>}
  />
)
