import type { TrumpOpeningNoticeState } from '../../engine/match/matchState'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import '../../shell/controls/controls.css'
import './gameNotices.css'

interface TrumpOpeningNoticeProps {
  notice: Pick<TrumpOpeningNoticeState, 'owner' | 'untilMs'>
  /** The name of the player who has revealed the trump card. May be empty. */
  ownerName: string
}

/** Announces that the hidden trump card was revealed. The parent component decides how long the notice is shown. */
export function TrumpOpeningNotice({ notice, ownerName }: TrumpOpeningNoticeProps) {
  const seconds = useSecondsLeft(notice.untilMs) ?? 0
  return (
    <aside
      className="game-notice game-notice--trump"
      role="status"
      aria-live="off"
      aria-label={`Trump opened by ${ownerName || notice.owner}`}
      data-testid="trump-opening-notice"
    >
      <div className="v-card game-notice__card">
        <p className="game-notice__eyebrow">Trump Opened</p>
        {ownerName && (
          <p className="game-notice__name v-line" data-testid="trump-opening-notice-owner" translate="no">
            {ownerName}
          </p>
        )}
        <b className="game-notice__count" aria-hidden="true" data-testid="trump-opening-notice-countdown">
          {seconds}
        </b>
        <p className="v-unseen" aria-hidden="true" translate="no">
          Ceremony — {seconds} {seconds === 1 ? 'second' : 'seconds'}
        </p>
      </div>
    </aside>
  )
}
