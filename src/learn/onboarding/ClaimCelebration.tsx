import { type CSSProperties, useState } from 'react'
import { OnboardingCardBackIcon, OnboardingCoinIcon, OnboardingXpIcon } from './onboardingPictures'
import './ClaimCelebration.css'

const SHARDS = Array.from({ length: 24 }, (_, index) => index)
const SPRITES = [OnboardingCoinIcon, OnboardingXpIcon, OnboardingCardBackIcon]

type Vars = CSSProperties & Record<`--${string}`, string>

/**
 * Animates a flash, a burst of gold, and the three gift icons, which fly to where the lobby shows the player's balance.
 */
export function ClaimCelebration({ tiles }: { tiles: HTMLElement }) {
  const [starts] = useState(() => [...tiles.querySelectorAll('svg')].map((icon) => icon.getBoundingClientRect()))
  return (
    <div className="claim-burst" data-testid="onboarding-celebration" aria-hidden="true">
      {SHARDS.map((shard) => {
        const style: Vars = { '--angle': `${shard * 15}deg` }
        return <i key={shard} className="claim-shard" style={style} />
      })}
      {SPRITES.map((Sprite, place) => {
        const { left = 0, top = 0 } = starts[place] ?? {}
        const style: Vars = { '--x': `${left}px`, '--y': `${top}px`, '--after': `${80 + place * 60}ms` }
        return (
          <span key={place} className="claim-sprite" style={style}>
            <Sprite />
          </span>
        )
      })}
    </div>
  )
}
