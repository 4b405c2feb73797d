import type { PlayerTier } from '../career/playerTiers'
import { GoldMedallion } from './GoldMedallion'
import './TierMedallion.css'

/** Medal of a tier; `dim` is for the previous tier in a promotion. */
export function TierMedallion({ tier, dim = false }: { tier: PlayerTier; dim?: boolean }) {
  return (
    <GoldMedallion
      id={`tier-${tier.id}${dim ? '-dim' : ''}`}
      className={dim ? 'tier-medallion is-dim' : 'tier-medallion'}
      rim={{ radius: 42, width: 3.6 }}
      discRadius={34}
      middle={tier.palette.accent}
      dark={tier.palette.end}
      glyph={tier.glyph}
      glyphSize={40}
      glyphOffset={14}
    />
  )
}
