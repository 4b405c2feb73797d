import { levelsToNextTier, nextTierForLevel, tierForLevel } from '../career/playerTiers'
import { GoldMedallion } from './GoldMedallion'
import { tierColours } from './tierColours'
import './PlayerTierBanner.css'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'

/** A ribbon with the tier of a level and the number of levels to the next tier. */
export function PlayerTierBanner({ level, showNextHint = true }: { level: number; showNextHint?: boolean }) {
  const wholeLevel = Number.isFinite(level) && level >= 1 ? Math.floor(level) : 1
  const tier = tierForLevel(wholeLevel)
  const next = nextTierForLevel(wholeLevel)
  const levelsLeft = levelsToNextTier(wholeLevel)
  const isSingleGlyph = [...tier.glyph].length === 1

  return (
    <section
      className="v-sheen tier-banner"
      style={tierColours(tier)}
      data-testid="player-tier-banner"
      data-tier={tier.id}
      aria-label={`Tier: ${tier.name}, level ${wholeLevel}`}
    >
      <GoldMedallion
        id={`banner-${tier.id}`}
        className="tier-banner-medallion"
        rim={{ radius: 40, width: 3.4 }}
        discRadius={31}
        middle={tier.palette.accent}
        dark={tier.palette.end}
        glyph={tier.glyph}
        glyphSize={isSingleGlyph ? 32 : 18}
        glyphOffset={isSingleGlyph ? 11 : 8}
        hasInnerRing
      />
      <div className="tier-banner-text">
        <Eyebrow>Rank · Lvl {wholeLevel}</Eyebrow>
        <div className="v-heading tier-banner-name" data-testid="player-tier-banner-name">
          {tier.name}
        </div>
        <div className="v-note v-unseen-low">{tier.tagline}</div>
      </div>
      {showNextHint &&
        (next ? (
          <Chip className="tier-banner-next" data-testid="player-tier-banner-next">
            {levelsLeft === 1 ? `1 level until ${next.name}` : `${levelsLeft} levels until ${next.name}`}
          </Chip>
        ) : (
          <Chip className="tier-banner-next">Apex tier — the mehfil knows your name.</Chip>
        ))}
    </section>
  )
}
