/*
 * Shows the coins and XP of a reward in a card, surrounded by sparkles, with both numbers rising
 * from 0. One flag starts both counters: their targets are 0 until `isCounting` is set, and the
 * awarded amounts from then on.
 */
import { type CSSProperties, useEffect, useState } from 'react'
import { Card } from '../../shell/controls/Card'
import { useAnimatedNumber } from '../../shell/controls/CountedNumber'
import { formatCount } from '../../shell/texts/numberTexts'
import './MatchRewardChip.css'

/** The sparkles around the reward, each with its angle in degrees, distance, delay in ms and size. */
const REWARD_SPARKLES = [
  [-90, 38, 0, 4.5],
  [-55, 42, 60, 3.5],
  [-25, 34, 120, 4],
  [25, 36, 80, 4],
  [55, 42, 40, 3.5],
  [90, 38, 100, 4.5],
  [145, 30, 160, 3],
  [-145, 30, 140, 3],
] as const

/**
 * Defined outside the component, so that both counters last equally long and get the same object
 * at every render.
 */
const COUNT_ANIMATION = { durationMs: 1100 }

interface MatchRewardChipProps {
  coinsAwarded: number
  xpAwarded: number
  /**
   * Not shown to the player; it only ends up in the `data-reason` attribute.
   */
  reasonCode: string
}

/** The rewards of a match, counting up from zero. `MatchRewardNews` announces them to screen readers. */
export function MatchRewardChip({ coinsAwarded, xpAwarded, reasonCode }: MatchRewardChipProps) {
  const [isCounting, setCounting] = useState(false)
  useEffect(() => {
    // Waits two frames, so that the zeros are visible before the animation starts.
    let frame = requestAnimationFrame(() => {
      // The inner request replaces the id in `frame`, so that the cleanup cancels whichever of the
      // two is still pending.
      frame = requestAnimationFrame(() => setCounting(true))
    })
    return () => cancelAnimationFrame(frame)
  }, [])
  const coins = useAnimatedNumber(isCounting ? coinsAwarded : 0, COUNT_ANIMATION)
  const xp = useAnimatedNumber(isCounting ? xpAwarded : 0, COUNT_ANIMATION)

  // A status role is a live region by default. `aria-live="off"` silences it, as otherwise the
  // changing numbers could be read out during the count.
  return (
    <Card
      as="div"
      className="reward-chip v-sheen"
      role="status"
      aria-live="off"
      data-testid="scorecard-reward-chip"
      data-reason={reasonCode}
    >
      <p className="reward-chip__eyebrow">Match Reward</p>
      <div className="reward-chip__figures">
        <p>
          <b data-testid="scorecard-reward-coins">+{formatCount(coins)}</b>
          <small>COINS</small>
        </p>
        <i aria-hidden="true" />
        <p>
          <b data-testid="scorecard-reward-xp">+{formatCount(xp)}</b>
          <small>XP</small>
        </p>
      </div>
      {REWARD_SPARKLES.map(([angle, distance, delay, size]) => {
        // `Math.cos` and `Math.sin` need radians. Angle 0 points to the right, and as `top` grows
        // downwards, negative angles lie above the centre: -90 with distance 38 gives a shift of
        // about 0px sideways and 38px up.
        const radians = (angle * Math.PI) / 180
        const style: CSSProperties = {
          left: `calc(50% + ${distance * Math.cos(radians)}px)`,
          top: `calc(50% + ${distance * Math.sin(radians)}px)`,
          width: size,
          height: size,
          animationDelay: `${delay}ms`,
        }
        // The angle serves as the key, so two sparkles must not share one.
        return <span key={angle} className="reward-chip__sparkle" style={style} aria-hidden="true" />
      })}
    </Card>
  )
}
