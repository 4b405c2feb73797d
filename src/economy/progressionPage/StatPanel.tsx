import type { ReactNode } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import type { HubCardId } from './hubCards'
import './StatPanel.css'

type PanelDetail = { readonly id: string; readonly label: string; readonly value: string }

type StatPanelProps = {
  id: HubCardId
  medallion: ReactNode
  eyebrow: string
  value: ReactNode
  sub: ReactNode
  details: readonly PanelDetail[]
  /** Note below the details. */
  children?: ReactNode
}

/** Panel with a large number and its details. */
export function StatPanel({ id, medallion, eyebrow, value, sub: subtitle, details, children }: StatPanelProps) {
  const testId = `progression-detail-${id}`
  return (
    <div className="figure-panel">
      <Card className="figure-chamber" data-testid={`${testId}-hero`} data-variant={id}>
        <div className="figure-medallion">{medallion}</div>
        <div className="figure-head">
          <Eyebrow>{eyebrow}</Eyebrow>
          <strong className="v-polished figure-value" data-testid={`${testId}-value`}>
            {value}
          </strong>
          <p>{subtitle}</p>
        </div>
        <dl className="v-figures figure-facts">
          {details.map((detail) => (
            <div key={detail.id} className="v-row" data-testid={`${testId}-chip-${detail.id}`}>
              <dt>{detail.label}</dt>
              <dd>{detail.value}</dd>
            </div>
          ))}
        </dl>
      </Card>
      {children}
    </div>
  )
}
