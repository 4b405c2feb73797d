import type { ReactNode } from 'react'
import { useLiveAfterLoading } from '../../shell/hooks/useLiveAfterLoading'
import { formatCount } from '../../shell/texts/numberTexts'
import './DailyTile.css'

export type DailyTileVariant = 'compact' | 'card'

type DailyTileProps = {
  testId: string
  className: string
  variant: DailyTileVariant
  /** Current state, for style sheets and tests. */
  state: string
  label: string
  title: string
  icon: ReactNode
  children: ReactNode
}

/** A daily reward, as a row in the lobby or as a separate card. */
export function DailyTile({ testId, className, variant, state, label, title, icon, children }: DailyTileProps) {
  const live = useLiveAfterLoading(state !== 'loading')
  return (
    <div
      className={`daily-tile ${className} ${variant}`}
      data-testid={testId}
      data-state={state}
      role="status"
      aria-live={live}
      aria-label={label}
    >
      <span className="daily-tile-sign" aria-hidden="true">
        {icon}
      </span>
      <span className="v-heading daily-tile-title">{title}</span>
      {children}
    </div>
  )
}

/** Formats a reward: "+600 Coins", or the XP if there are no coins. */
export const formatDailyReward = (coins: number, xp: number, coinWord = 'Coins') =>
  coins > 0 ? `+${formatCount(coins)} ${coinWord}` : `+${formatCount(xp)} XP`
