/*
 * Shows a temporary card announcing who won the bidding and with which bid. The countdown hook
 * turns the notice's end time into remaining seconds, and the model function turns notice and
 * viewer into a name and a phrase. The card removes itself when the seconds reach 0, so the parent
 * need not clear the notice.
 */
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { type BidResult, type BidResultViewer, bidResultNoticeModel } from './bidResultNoticeModel'
import '../../shell/controls/controls.css'
import './gameNotices.css'

interface BidResultNoticeProps extends BidResultViewer {
  notice: BidResult | null
}

export function BidResultNotice({ notice, ...viewer }: BidResultNoticeProps) {
  // The hook runs before the early return, because React needs the same hooks in the same order on
  // each render. A missing notice gives 0 seconds and therefore renders nothing.
  const seconds = useSecondsLeft(notice?.untilMs) ?? 0
  if (!notice || seconds <= 0) return null
  // `viewer` holds the remaining props, so the phrase depends on the local seat and team as well
  // as on the notice.
  const { nameLabel, phrase } = bidResultNoticeModel(notice, viewer)
  return (
    <aside
      className="game-notice game-notice--bid"
      role="status"
      aria-live="off"
      aria-label={`${notice.bidder} ${nameLabel} — ${phrase} — ${notice.bid}`}
      data-testid="bid-result-notice"
      data-bidder={notice.bidder}
      data-bidder-team={notice.bidderTeam}
      data-source={notice.source}
    >
      <div className="v-card game-notice__card">
        <p className="game-notice__eyebrow">Bid Result</p>
        <p className="game-notice__line" data-testid="bid-result-notice-line">
          <span className="v-note" data-testid="bid-result-notice-seat" translate="no">
            {notice.bidder}
          </span>{' '}
          <strong className="v-line" data-testid="bid-result-notice-name" translate="no">
            <ScreenReaderText>(</ScreenReaderText>
            {nameLabel}
            <ScreenReaderText>)</ScreenReaderText>
          </strong>
          <ScreenReaderText> — </ScreenReaderText>
          <span className="game-notice__phrase" data-testid="bid-result-notice-team-phrase">
            {phrase}
          </span>
          <ScreenReaderText> — </ScreenReaderText>
          <b data-testid="bid-result-notice-bid">{notice.bid}</b>
        </p>
        <p className="v-note" aria-hidden="true" data-testid="bid-result-notice-countdown" translate="no">
          {seconds} {seconds === 1 ? 'second' : 'seconds'}
        </p>
      </div>
    </aside>
  )
}

/** Text for screen readers only. Sighted players see the same information in the layout. */
function ScreenReaderText({ children }: { children: string }) {
  return <span className="v-unseen">{children}</span>
}
