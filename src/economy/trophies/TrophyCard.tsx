import type { Achievement } from '../../accounts/career/achievements'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import './TrophyCard.css'

/** The day of an unlocking; nothing when it is not known. */
export function formatTrophyDate(iso: string | undefined): string {
  const date = new Date(iso ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return date.toLocaleDateString(undefined, { year: 'numeric', month: 'short', day: 'numeric' })
}

type TrophyCardProps = { achievement: Achievement; unlocked: boolean; unlockedAtIso?: string }

export function TrophyCard({ achievement, unlocked, unlockedAtIso }: TrophyCardProps) {
  const { id, name, description, tier, glyph } = achievement
  return (
    <li className="trophy-card" data-testid={`trophy-card-${id}`} data-unlocked={unlocked} data-tier={tier}>
      <AchievementMedallion id={`cabinet-${id}`} tier={tier} glyph={glyph} locked={!unlocked} />
      <div>
        <h3>{name}</h3>
        <p>{description}</p>
        <small>{unlocked ? `Unlocked ${formatTrophyDate(unlockedAtIso) || 'earlier'}` : 'Locked'}</small>
      </div>
    </li>
  )
}
