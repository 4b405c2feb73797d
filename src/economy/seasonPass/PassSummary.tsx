import type { ReactNode } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import './PassSummary.css'

type PassSummaryProps = {
  /** Test id of the tier number. */
  testId: string
  /** `null` until the tier is known. */
  tier: number | null
  tierCount: number
  /** The progress to the next tier as text. */
  text: string
  value: number
  max: number
  /** Buttons below the progress. */
  children: ReactNode
}

/** Summary of the player's season progress. */
export const PassSummary = ({ testId, tier, tierCount, text, value, max, children }: PassSummaryProps) => (
  <Card className="pass-card">
    <Eyebrow className="pass-label">Tier</Eyebrow>
    <strong className="v-polished pass-current" data-testid={testId}>
      {tier ?? '—'} / {tierCount}
    </strong>
    <span>{text}</span>
    <ProgressBar className="pass-bar" value={value} max={max} />
    {children}
  </Card>
)
