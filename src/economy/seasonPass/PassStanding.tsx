import type { ReactNode } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import './PassStanding.css'

type PassStandingProps = {
  /** What tests call the figure of the tier. */
  testId: string
  /** Null while it is not known. */
  tier: number | null
  tierCount: number
  /** How far the next tier is. */
  text: string
  value: number
  max: number
  /** What can be done about it. */
  children: ReactNode
}

/** How far the season has brought the player. */
export const PassStanding = ({ testId, tier, tierCount, text, value, max, children }: PassStandingProps) => (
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
