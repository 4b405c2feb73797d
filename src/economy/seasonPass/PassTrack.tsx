import type { ReactNode } from 'react'
import { useTestId } from '../../shell/product/testIds'
import type { BattlePassTrack } from '../progression/seasonPass'
import './PassTrack.css'

type PassTrackProps = { track: BattlePassTrack; title: string; isLocked?: boolean; children: ReactNode }

/**
 * One of the two tracks of the season pass. Its name stays visible while the tiers scroll. The parent element needs the
 * class `pass-tiers`.
 */
export function PassTrack({ track, title, isLocked = false, children }: PassTrackProps) {
  const testId = useTestId()
  return (
    <section className="pass-track" data-track={track} data-locked={isLocked}>
      <h3 data-testid={testId(`bp-track-banner-${track}`)}>{title}</h3>
      <ol data-testid={testId(`bp-track-${track}`)}>{children}</ol>
    </section>
  )
}

type PassTileProps = {
  tier: number
  track: BattlePassTrack
  /** Preview of the reward. */
  picture?: ReactNode
  /** Kind of reward, which determines the card's layout. */
  kind?: string
  title?: string
  content: ReactNode
  isReached?: boolean
  isClaimed?: boolean
  isNext?: boolean
  isJustClaimed?: boolean
  /** Button to claim the reward, or the reason why that is not possible. */
  children: ReactNode
}

export function PassTile(props: PassTileProps) {
  const { tier, track, picture, kind, title, content, isReached, isClaimed, isNext, isJustClaimed, children } = props
  const testId = useTestId()
  return (
    <li
      className={`v-row pass-tier${isNext ? ' v-awaits' : ''}`}
      data-testid={testId(`bp-tile-${track}-${tier}`)}
      data-track={track}
      data-tier={tier}
      data-reached={isReached ?? false}
      data-claimed={isClaimed ?? false}
      data-next={isNext ?? false}
      data-just-claimed={isJustClaimed ?? false}
    >
      <span className="pass-tier-number">T{tier}</span>
      <span className="pass-reward" data-kind={kind} title={title}>
        {picture && (
          <span className="pass-reward-picture" aria-hidden="true">
            {picture}
          </span>
        )}
        <span className="pass-reward-words">{content}</span>
      </span>
      {children}
    </li>
  )
}
