/*
 * Turns a chapter id into the text of that chapter. `renderRuleChapter` looks the id up in
 * `CHAPTERS` and calls the function stored there, which assembles the sections, figures and notes.
 * Bid lists, card points, targets, losses and waiting times come from the engine modules, so those
 * places follow the engine when it changes. Many sentences, labels and formulas contain numbers
 * typed as text, however, and a change to the rules has to be carried over to them by hand.
 */
import type { ReactNode } from 'react'
import { BIDDING_WINDOW_SECONDS, LOCAL_MATCH_SETTINGS, ONLINE_MATCH_SETTINGS } from '../../engine/match/matchSettings'
import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS, VALID_BID_VALUES } from '../../engine/rules/bids'
import { CARD_POINTS, RANK_ORDER } from '../../engine/rules/cards'
import { bidderTarget, defenderThreshold } from '../../engine/rules/handOutcome'
import { INVALID_HAND_TEXTS } from '../../engine/rules/invalidHands'
import { bidderLifelineLoss, defenderLifelineLoss, STARTING_LIFELINES } from '../../engine/rules/lifelines'
import { StatList } from '../../shell/controls/StatList'
import { Link } from '../../shell/history/Link'
import { PenaltyTable, PointsGrid, RankRow } from './RuleFigures'
import { BidLadder, Callout, ChapterSection } from './RuleParts'
import { RULE_CHAPTERS, type RuleChapterId } from './ruleChapters'

/**
 * One sample bid stands for a whole row: 60 supplies the losses for 60 to 90, and 120 those for
 * 120 to 150. This holds only as long as the engine gives the same loss for every bid named in the
 * label, because the label is plain text and is not compared with anything. If the engine's
 * brackets move, change the labels and the samples together. `failed` is what the asking team
 * loses when it misses its target, and `made` is what the other team loses when the asking team
 * reaches it.
 */
const PENALTY_BRACKETS = [
  { label: '60 / 70 / 80 / 90', bid: 60 },
  { label: '100', bid: 100 },
  { label: '120 / 130 / 140 / 150', bid: 120 },
].map(({ label, bid }) => ({ label, failed: bidderLifelineLoss(bid), made: defenderLifelineLoss(bid) }))

/**
 * Online, the countdown before a new deal can differ by the kind of invalid hand, so the chapter
 * shows a range from the smallest to the largest value. Delays of 5, 6 and 8 seconds, for
 * instance, would read "5 to 8". The list must not be empty, since `Math.min` and `Math.max`
 * without arguments return infinities. The local countdown is shown as a single number, taken from
 * the `D1` entry alone.
 */
const ONLINE_REDEAL_SECONDS = Object.values(ONLINE_MATCH_SETTINGS.invalidHandSec)

/**
 * The number is the chapter's position in `RULE_CHAPTERS` counted from 1, so reordering that list
 * renumbers the headings with no change here. An id that is absent from the list would get 0,
 * because `findIndex` then returns -1.
 */
const chapterNumberOf = (id: RuleChapterId) => RULE_CHAPTERS.findIndex((chapter) => chapter.id === id) + 1

/**
 * The `Record` type makes the compiler demand an entry for each chapter id. The entries are
 * functions, so a chapter's elements are created only when it is rendered. They are called as
 * plain functions and not mounted as components, so they must not use hooks: those would belong to
 * the calling component, and their number would change with the open chapter. Each entry repeats
 * its own key in `chapterNumberOf`, which a copied entry has to adapt. The section's `id` is a
 * separate anchor name, such as `overview` for `how-to-play`.
 */
const CHAPTERS: Record<RuleChapterId, () => ReactNode> = {
  'how-to-play': () => (
    <ChapterSection number={chapterNumberOf('how-to-play')} id="overview" heading="How to Play">
      <p>
        Velmora 304 is a card game for four players in two teams, played for tricks with a deck of 32 cards. Partners
        sit opposite each other, and both teams race for the 304 points in the deck.
      </p>
      <ul>
        <li>Four players, P1, P2, P3 and P4, take their turns anti-clockwise.</li>
        <li>Team A is P1 + P3, Team B is P2 + P4: your partner sits opposite you.</li>
        <li>A hand has eight tricks, and each player lays one card to each trick.</li>
        <li>Whoever wins the bid chooses the trump, and that player’s team is the asking team.</li>
        <li>
          The asking team must capture its bid + 100 points. Otherwise the other team wins, by reaching 205 − bid.
        </li>
      </ul>
    </ChapterSection>
  ),
  'deck-rank': () => (
    <ChapterSection number={chapterNumberOf('deck-rank')} id="deck" heading="Deck & Ranking">
      <p>304 is played with 32 cards: four suits of eight ranks. The cards from 2 to 6 are left out.</p>
      <h3>Rank order (strongest → weakest)</h3>
      <RankRow ranks={RANK_ORDER} />
      <p>
        In every suit, the trump suit too, the jack beats the 9, the 9 beats the ace, and the 7 is the lowest. This
        order is the signature of 304.
      </p>
    </ChapterSection>
  ),
  'card-points': () => (
    <ChapterSection number={chapterNumberOf('card-points')} id="points" heading="Card Points">
      <p>Only some ranks are worth points. Together the cards of the deck are worth exactly 304.</p>
      <PointsGrid ranks={RANK_ORDER} points={CARD_POINTS} />
      <p data-testid="scoring-summary">
        <b>Total = 304</b> · J 30 · 9 20 · A 11 · 10 10 · K 3 · Q 2 · 8/7 0
      </p>
    </ChapterSection>
  ),
  // The two limits add up to 305, one more than the 304 points in the deck, and that is why
  // exactly one team wins. With a bid of 60 the asking team needs 160 and the others need 145: if
  // the asking team takes 160, at most 144 remain, and if it stops at 159, the others have their
  // 145. The formulas in the list are text, while the rows for each bid are calculated by the
  // engine, so both have to be kept in step.
  scoring: () => (
    <ChapterSection number={chapterNumberOf('scoring')} id="scoring" heading="Scoring">
      <StatList
        className="rule-formulas"
        stats={[
          { label: 'Bidder target', value: 'bid + 100' },
          { label: 'Opponent threshold', value: '205 − bid' },
          { label: 'They add to', value: '305' },
        ]}
      />
      <p className="v-unseen-low" data-testid="rules-opponent-threshold-plain">
        The higher the bid, the fewer points the other team needs. Exactly one team wins each hand.
      </p>
      <h3>Bid → Target / Threshold</h3>
      <div className="rule-figures rule-bids">
        {VALID_BID_VALUES.map((bid) => (
          <span key={bid} className="v-row">
            <b>{bid}</b> {bidderTarget(bid)} / {defenderThreshold(bid)}
          </span>
        ))}
      </div>
    </ChapterSection>
  ),
  'first-ask': () => (
    <ChapterSection number={chapterNumberOf('first-ask')} id="first-ask" heading="First Asking — 60 to 100">
      <p>
        The bidding opens on the first four cards. Only the first asker may open; after that each bid is higher, in
        steps of 10, and comes from the team that does not hold the bid. Each player bids only once.
      </p>
      <BidLadder bids={FIRST_PHASE_BIDS} highlightFrom={SECOND_PHASE_BIDS[0]} struckOutBid={110} />
      <Callout title="⚠ Forbidden" tone="warning">
        110 is never a valid bid, in any phase.
      </Callout>
      <h3>The {BIDDING_WINDOW_SECONDS.FIRST_PHASE}-second window</h3>
      <p>
        After each bid the other team has {BIDDING_WINDOW_SECONDS.FIRST_PHASE} seconds to bid higher; then the bid
        stands. A bid of 100 ends the first asking at once.
      </p>
      <p>
        Against bots, your pass counts for your partner, too. If you wait a few seconds first, your partner can bid. At
        a table with friends, everybody passes for themselves.
      </p>
    </ChapterSection>
  ),
  'high-ask': () => (
    <ChapterSection number={chapterNumberOf('high-ask')} id="high-ask" heading="High Asking — 120 to 150">
      <p>
        When the first asking is over and everybody holds eight cards, any player may call 120 or more. From there only
        the other team may counter, and again each player bids only once.
      </p>
      <BidLadder bids={SECOND_PHASE_BIDS} highlightFrom={SECOND_PHASE_BIDS[0]} />
      <p>
        150 is the highest bid. A counter may name any higher value up to it, within {BIDDING_WINDOW_SECONDS.HIGH_ASK}{' '}
        seconds.
      </p>
    </ChapterSection>
  ),
  'bidding-trump': () => (
    <ChapterSection number={chapterNumberOf('bidding-trump')} id="bidding-trump" heading="Bidding & Trump">
      <p>
        Two phases: first 60 to 100 in steps of 10, with 110 never valid; then any player may call 120, with counters up
        to 150.
      </p>
      <BidLadder bids={VALID_BID_VALUES} highlightFrom={SECOND_PHASE_BIDS[0]} />
      <h3>Trump pick</h3>
      <p>
        Whoever wins the bidding lays one card of their own hand aside as the trump card: its suit is trump. It lies
        face down, a closed trump. Only a first asker who won with 120 or more may choose to show it: an open trump.
      </p>
    </ChapterSection>
  ),
  'closed-trump': () => (
    <ChapterSection number={chapterNumberOf('closed-trump')} id="trump" heading="Closed Trump">
      <p>
        Only its owner knows a closed trump. A player without the led suit lays a card face down. If that card is a
        trump, the trump opens at the end of the trick, and everybody sees the suit.
      </p>
      <h3>If you own the trump</h3>
      <ul>
        <li>
          Only the trump card that you laid aside opens the trump. Another trump that you play face down opens nothing:
          it wins only if somebody else opens the trump in the same trick.
        </li>
        <li>
          The trump card does not lead a trick, and does not follow a lead of its own suit, unless it is your last card.
          If a trump is led and it is your only one, you play another card face down.
        </li>
      </ul>
      <Callout title="First-trick rule">
        If the owner of a closed trump leads the first trick, it may not be with the trump suit. Every other suit is
        allowed.
      </Callout>
      <h3>Open trump</h3>
      <p>Everybody knows the suit from the start.</p>
    </ChapterSection>
  ),
  'follow-suit': () => (
    <ChapterSection number={chapterNumberOf('follow-suit')} id="playing" heading="Follow Suit">
      <ul>
        <li>The first asker leads the first trick: the player to the right of the dealer.</li>
        <li>
          Play goes anti-clockwise. Whoever holds the led suit must follow it; the closed trump card that its owner laid
          aside does not count.
        </li>
        <li>Without the led suit you may play any card: face down while the trump is closed.</li>
        <li>The highest card of the led suit wins, unless somebody trumps it.</li>
        <li>The winner of a trick leads the next one.</li>
        <li>After eight tricks the hand is complete; it ends sooner once its winner is certain.</li>
      </ul>
    </ChapterSection>
  ),
  'invalid-hands': () => (
    <ChapterSection number={chapterNumberOf('invalid-hands')} id="invalid-hands" heading="Invalid Hands">
      <p>
        Some deals are not played. The game sees them by itself and deals again after a countdown that everybody sees:{' '}
        {LOCAL_MATCH_SETTINGS.invalidHandSec.D1} seconds, or {Math.min(...ONLINE_REDEAL_SECONDS)} to{' '}
        {Math.max(...ONLINE_REDEAL_SECONDS)} at a table with friends.
      </p>
      <ul className="rule-codes">
        {Object.values(INVALID_HAND_TEXTS).map(({ kind, reason }) => (
          <li key={kind}>
            <b>{kind}</b> {reason}
            {kind === 'D3' && ` Checked only after a call of ${SECOND_PHASE_BIDS[0]} or more.`}
          </li>
        ))}
      </ul>
      <Callout title="Same dealer">
        An invalid hand is nobody’s mistake and costs nothing: the dealer deals again.
      </Callout>
    </ChapterSection>
  ),
  'match-scoring': () => (
    <ChapterSection number={chapterNumberOf('match-scoring')} id="match" heading="Match Scoring">
      <p>
        Both teams start a match with {STARTING_LIFELINES.A} life-points. Only the team that loses a hand loses points,
        and the first team at 0 loses the match.
      </p>
      <p data-testid="rules-reward-direction-plain">
        <b>Direction:</b> life-points only go down, and only on one side. If the asking team wins, the other team loses
        the smaller number; if it loses, it loses the larger number itself.
      </p>
      <h3>Penalty by bid bracket</h3>
      <PenaltyTable
        heads={['Bid bracket', 'Asking loses → asking −', 'Asking wins → opposing −']}
        brackets={PENALTY_BRACKETS}
      />
      <Callout title="Fair play">
        No real money, no betting, no advantage to buy: virtual play only, and at a table with friends the server checks
        every bid and every card. <Link to="/lobby">Try a tutorial table →</Link>
      </Callout>
    </ChapterSection>
  ),
}

/**
 * Accepts any string, and an unknown id gives null, which React renders as nothing. The check for
 * an own property matters because a plain lookup would also find inherited members: `toString`
 * would return a function from the object's prototype, and that would be called as if it were a
 * chapter. The check also justifies the cast, since an id that passes it is a key of `CHAPTERS`.
 */
export const renderRuleChapter = (id: string): ReactNode =>
  Object.hasOwn(CHAPTERS, id) ? CHAPTERS[id as RuleChapterId]() : null
