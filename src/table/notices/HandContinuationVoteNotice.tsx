/*
 * Renders the offer to end a decided hand early and hands each answer to the parent through
 * `onContinue` or `onStopHand`. It keeps no state of the vote, so a tap changes nothing here until
 * the parent passes a new offer or removes the notice. The line about the partner depends only on
 * the offer.
 */
import { useId } from 'react'
import type { ContinuationVoteOffer } from '../../engine/view/tableView'
import { Button } from '../../shell/controls/Button'
import { useStageFlag } from '../stage/stageFlags'
import './HandContinuationVoteNotice.css'

interface HandContinuationVoteNoticeProps {
  offer: ContinuationVoteOffer
  onContinue: () => void
  onStopHand: () => void
}

/** Asks the team that can no longer win the hand whether to play it to the end. The table stays usable. */
export function HandContinuationVoteNotice({ offer, onContinue, onStopHand }: HandContinuationVoteNoticeProps) {
  // Gives the heading and the text ids that are unique on the page. The `aria` attributes refer to
  // them, so both ends must keep the same suffix.
  const id = useId()
  useStageFlag('vote')
  return (
    <aside
      className="v-card vote-notice"
      role="dialog"
      aria-live="polite"
      aria-labelledby={`${id}-title`}
      aria-describedby={`${id}-body`}
      data-testid="hand-continuation-vote-notice"
    >
      <p className="vote-notice__eyebrow">For your team</p>
      <h2 id={`${id}-title`}>Hand Secured</h2>
      <p id={`${id}-body`}>
        Opponents have already secured this hand. Continue playing, or stop now and go to the scorecard?
      </p>
      {offer.partnerHasVotedStop && (
        <p className="vote-notice__partner" data-testid="hand-continuation-vote-partner-line">
          Your partner already chose Stop. One more tap ends the hand.
        </p>
      )}
      <div className="vote-notice__buttons">
        <Button tone="gold" data-testid="hand-continuation-vote-continue" onClick={onContinue}>
          Continue
        </Button>
        <Button data-testid="hand-continuation-vote-stop" onClick={onStopHand}>
          Stop Hand
        </Button>
      </div>
    </aside>
  )
}
