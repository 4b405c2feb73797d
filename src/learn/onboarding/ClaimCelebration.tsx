import { type CSSProperties, useState } from 'react'
import { OnboardingCardBackIcon, OnboardingCoinIcon, OnboardingXpIcon } from './onboardingPictures'
import './ClaimCelebration.css'

const PARTICLES = Array.from({ length: 24 }, (_, index) => index)
const GIFT_ICONS = [OnboardingCoinIcon, OnboardingXpIcon, OnboardingCardBackIcon]

type CssVariables = CSSProperties & Record<`--${string}`, string>

/**
 * Animates a flash, a burst of gold, and the three gift icons, which fly to where the lobby shows the player's balance.
 */
export function ClaimCelebration({ tiles }: { tiles: HTMLElement }) {
  const [iconPositions] = useState(() => [...tiles.querySelectorAll('svg')].map((icon) => icon.getBoundingClientRect()))
  return (
    <div className="claim-burst" data-testid="onboarding-celebration" aria-hidden="true">
      {PARTICLES.map((particle) => {
        const style: CssVariables = { '--angle': `${particle * 15}deg` }
        return <i key={particle} className="claim-shard" style={style} />
      })}
      {GIFT_ICONS.map((GiftIcon, index) => {
        const { left = 0, top = 0 } = iconPositions[index] ?? {}
        const style: CssVariables = { '--x': `${left}px`, '--y': `${top}px`, '--after': `${80 + index * 60}ms` }
        return (
          <span key={index} className="claim-sprite" style={style}>
            <GiftIcon />
          </span>
        )
      })}
    </div>
  )
}
