import type { ReactNode } from 'react'
import type { AchievementTier } from '../../accounts/career/achievements'
import { Card } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import '../../accounts/tiers/metals.css'
import './TrophyCard.css'

export type TrophyCardProps = {
  id: string
  name: string
  text: string
  tier: AchievementTier
  unlocked: boolean
  /** Status text: "Locked", or the date on which the trophy was earned. */
  status: string
  medallion: ReactNode
  testId?: string
}

export function TrophyCard(props: TrophyCardProps) {
  const { id, name, text, tier, unlocked, status, medallion, testId = `trophy-card-${id}` } = props
  const testIdOf = useTestId()
  return (
    <Card
      as="li"
      className="metal trophy-card"
      data-testid={testIdOf(testId)}
      data-unlocked={unlocked}
      data-tier={tier}
    >
      {medallion}
      <div>
        <h3 className="v-heading">{name}</h3>
        <p>{text}</p>
        <small>{status}</small>
      </div>
    </Card>
  )
}
