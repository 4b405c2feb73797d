import { useEffect } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useMinuteClock } from '../../shell/hooks/useMinuteClock'
import type { RankedSeason } from './rankedService'
import { seasonCountdown } from './seasonCountdown'

type SeasonBannerProps = {
  season: RankedSeason | null
  /** Called when the season has ended, to load the next one. */
  onOver: () => void
}

/** Shows the current season and its remaining time. */
export function SeasonBanner({ season, onOver }: SeasonBannerProps) {
  const now = useMinuteClock()
  const countdown = season && seasonCountdown(season.endsAt, now)
  const isOver = countdown?.secondsRemaining === 0
  // biome-ignore lint/correctness/useExhaustiveDependencies: requests the next season every minute until it is available
  useEffect(() => {
    if (isOver) onOver()
  }, [isOver, now, onOver])

  return (
    <Card className="ranked-season" data-testid="ranked-season">
      <div className="v-note ranked-season-part">
        <Eyebrow>Active Season</Eyebrow>
        <strong className="v-heading" data-testid="ranked-season-title">
          {season?.displayName ?? 'Season 1'}
        </strong>
        {season?.subtitle && <span>{season.subtitle}</span>}
      </div>
      <div className="v-note ranked-season-part ranked-countdown" data-testid="ranked-season-countdown">
        <strong className="v-heading" translate="no">
          {countdown && Number.isFinite(countdown.secondsRemaining) ? countdown.display : '—'}
        </strong>
        <span>Season ends in</span>
      </div>
    </Card>
  )
}
