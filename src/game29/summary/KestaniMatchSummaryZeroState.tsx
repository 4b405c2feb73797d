/*
 * Draws a fixed page without props or state, whose two links both lead to the lobby. It uses the
 * class names of the normal summary without rendering the shared body, so it imports those
 * stylesheets itself.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { PRODUCTS } from '../../shell/product/product'
import '../../table/summary/MatchSummaryBody.css'
import '../../table/summary/ScoreSection.css'
import { Bn } from '../brand/Bn'
import { Kestani29Coin29 } from '../brand/Kestani29Brand'

/**
 * Starting a match also goes through the lobby, so both links below share this route.
 */
const { lobby } = PRODUCTS.kestani29.routes

/** Shown on the summary page if no match has been finished. */
export function KestaniMatchSummaryZeroState() {
  // The 10 lifelines and 28 card points in the text are typed in, so they must be changed together
  // with `STARTING_LIFE_POINTS` and `KESTANI_CARD_POINTS`. Unlike the links of
  // `KestaniMatchSummary`, these keep the history entry.
  return (
    <div className="ms-body ms-body--column" data-testid="kestani29-match-summary-main-zero">
      <div className="ms-section ms-score">
        <header className="ms-score__head" data-testid="kestani29-ms-winner">
          <p className="ms-eyebrow">Match Summary</p>
          <h2>
            Final Tally<Bn className="k29ms-aside"> · ম্যাচ সংক্ষেপ</Bn>
          </h2>
          <p className="ms-score__line k29ms-zero-line">
            No recent match — finish a Quick Play match to see your summary here.
          </p>
        </header>
        <Panel className="k29ms-zero" data-testid="kestani29-ms-zero">
          <Kestani29Coin29 className="k29ms-coin" />
          <h3 className="v-heading">No recent match</h3>
          <p>
            Your last finished Kestani 29 match will appear here — winning team, lifelines remaining (from 10 down),
            card-points captured (28 per hand), last-trick bonuses, and a hand-by-hand bid record.
          </p>
          <Bn as="p">চার বন্ধু · দুই দল · এক লুকোনো কেস্তানি · ২৯ পয়েন্টের লড়াই।</Bn>
        </Panel>
        <nav className="ms-ctas">
          <ButtonLink tone="gold" to={lobby} data-testid="kestani29-ms-cta-quickplay">
            ↻ Start a match
          </ButtonLink>
          <ButtonLink to={lobby} data-testid="kestani29-ms-cta-lobby">
            ⌂ Back to Lobby
          </ButtonLink>
        </nav>
      </div>
    </div>
  )
}
