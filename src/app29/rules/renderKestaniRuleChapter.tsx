/*
 * Renders the text of one rule chapter, found by its id. The texts stand in a map from id to
 * heading and body; the render function checks the id, takes the number from the chapter list and
 * wraps the body in a section. Rank order, card points, bid ladders and life points come from the
 * constants and functions of the game's rules, so these figures follow the game. The sentences
 * around them are fixed text and must be edited by hand when a rule changes.
 */
import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import { KESTANI_FIRST_PHASE_BIDS, KESTANI_SECOND_PHASE_BIDS } from '../../game29/rules/bids'
import { KESTANI_CARD_POINTS, KESTANI_RANK_ORDER } from '../../game29/rules/cards'
import { kestaniBidderLifeLoss, kestaniOpponentLifeLoss, STARTING_LIFE_POINTS } from '../../game29/rules/lifePoints'
import { PenaltyTable, PointsGrid, RankRow } from '../../learn/rules/RuleFigures'
import { BidLadder, Callout, ChapterSection } from '../../learn/rules/RuleParts'
import { Link } from '../../shell/history/Link'
import { PRODUCTS } from '../../shell/product/product'
import { chapterNumber, type KestaniRuleChapterId } from './kestaniRuleChapters'

/**
 * One bid stands for its whole bracket: the row "16 / 17 / 18" shows the losses for 16 only. If
 * the losses ever differ within a bracket, it has to be split here, since nothing compares the
 * other bids. The rows are computed once, when the module loads.
 */
const BRACKETS = [
  { label: '16 / 17 / 18', bid: 16 },
  { label: '19', bid: 19 },
  { label: '21 – 28 (high asking)', bid: 21 },
].map(({ label, bid }) => ({ label, failed: kestaniBidderLifeLoss(bid), made: kestaniOpponentLifeLoss(bid) }))

/**
 * `body` is a function, so the elements of a chapter are built only when it is shown. `heading` is
 * separate from the title in the chapter list and may say more, such as "First Asking — 16 to 19"
 * for "First Asking".
 */
type Chapter = { readonly heading: string; readonly body: () => ReactNode }

/**
 * The order of the entries has no effect, because the number comes from the chapter list. The
 * `Record` type demands a text for each chapter id.
 */
const CHAPTERS: Record<KestaniRuleChapterId, Chapter> = {
  'how-to-play': {
    heading: 'How to Play',
    // The numbers in this text depend on each other: without the ranks from 2 to 6, 52 − 20 = 32
    // cards remain, which gives four players eight cards each and so eight tricks.
    body: () => (
      <>
        <p>
          <b>Kestani 29</b> (<Bn>কেস্তানি ২৯</Bn>) is a trick-taking game for four players in two partnerships, played
          with 32 cards: the ranks from 2 to 6 stay in the box. Each hand is worth <b>29 points</b>, 28 in the cards and
          1 for winning the last trick.
        </p>
        <ul>
          <li>Four players, P1 to P4, sit and take their turns anti-clockwise.</li>
          <li>
            <b>Team A</b> is P1 + P3, <b>Team B</b> is P2 + P4. Your partner sits opposite you.
          </li>
          <li>A hand has eight tricks. Each player gives one card to each trick.</li>
          <li>
            The high bidder picks one card of their own hand: its suit is the <b>hidden trump</b>.
          </li>
          <li>The bidder’s side must take at least as many points as it bid, or the defenders win the hand.</li>
        </ul>
        <Callout title="Bengali heritage">
          Most tables call the game by its number: <i>Twenty-Nine</i>, or <i>Unotrish</i> (<Bn>ঊনত্রিশ</Bn>). Ours is
          named after its secret, the <i>kestani</i>.
        </Callout>
      </>
    ),
  },
  'deck-rank': {
    heading: 'Deck & Ranking',
    // References to other chapters go through `chapterNumber`, so they stay right when chapters
    // move. At present this one gives 3.
    body: () => (
      <>
        <p>
          The deck has 32 cards: four suits of eight ranks. In every suit, the trump suit too, the <b>Jack</b> beats the{' '}
          <b>9</b>, the 9 beats the <b>Ace</b>, and the Ace beats the <b>10</b>.
        </p>
        <h3>Rank order (strongest → weakest)</h3>
        <RankRow ranks={KESTANI_RANK_ORDER} />
        <p>
          Only the four strongest ranks carry points (Chapter {chapterNumber('card-points')}). King, Queen, 8 and 7
          carry none, yet they rank in this order and can win a trick.
        </p>
      </>
    ),
  },
  'card-points': {
    heading: 'Card Points',
    // The grid reads the points from the rules, but the sum below it is typed out. One suit brings
    // 3 + 2 + 1 + 1 = 7, four suits 28. If the points change, this sum and the count of 16 point
    // cards need a new look.
    body: () => (
      <>
        <p>
          The cards hold 28 points, and the last trick brings 1 more: <b>29 in every hand</b>.
        </p>
        <PointsGrid ranks={KESTANI_RANK_ORDER} points={KESTANI_CARD_POINTS} />
        <p className="k29r-total">4 × (3 + 2 + 1 + 1) = 28 from cards · + 1 last-trick = 29 total</p>
        <Callout title="Memo">
          Jack, 9, Ace and 10 are the point cards. All 16 of them make 28; the side that wins the eighth trick adds the
          point that makes 29.
        </Callout>
      </>
    ),
  },
  dealing: {
    heading: 'Dealing',
    // The conditions for a new deal follow the course of a hand: the first two can be judged after
    // four cards, the third needs all eight, and the last also needs a high bid and its trump.
    // Their limits are typed into the text.
    body: () => (
      <>
        <p>
          The cards come in two passes of four, with bidding in between. Deal and play go <b>anti-clockwise</b>, and the
          next seat in turn deals the next hand.
        </p>
        <ul>
          <li>
            <b>Pass 1:</b> four cards each. Then the seat after the dealer opens the first bidding.
          </li>
          <li>
            <b>Pass 2:</b> four more, eight in all. Now the high asking may open, at 21 or more.
          </li>
        </ul>
        <Callout title="Anti-clockwise">The turn passes to the right. The table keeps track of it for you.</Callout>
        <h3>Hands that are dealt again</h3>
        <p>The table finds these by itself, and the same dealer deals anew:</p>
        <ul>
          <li>The first bidder’s four cards hold fewer than 2 points.</li>
          <li>Somebody’s first four cards are all of one suit, or are the four Jacks.</li>
          <li>Somebody’s eight cards hold fewer than 3 points.</li>
          <li>At a bid of 21 or more, the defenders hold no trump at all.</li>
        </ul>
      </>
    ),
  },
  'first-ask': {
    heading: 'First Asking — 16 to 19',
    // The first bid of the second phase serves as the threshold in both this ladder and the one
    // for the high asking, so the two agree. The 20 is typed in because it belongs to neither
    // phase.
    body: () => (
      <>
        <p>
          Everybody bids on four cards. The seat after the dealer opens at <b>16</b>, and the bids climb to <b>19</b>. A
          bid must come from the side that does not hold the current one: nobody outbids their own partner.
        </p>
        <BidLadder bids={KESTANI_FIRST_PHASE_BIDS} highlightFrom={KESTANI_SECOND_PHASE_BIDS[0]} struckOutBid={20} />
        <Callout title="⚠ Forbidden" tone="warning">
          20 is never a valid bid. Bids of 21 and more belong to the high asking (Chapter {chapterNumber('high-ask')}).
        </Callout>
        <h3>The asking window</h3>
        <p>
          After each bid the other side may bid higher. When everybody else has passed, the bid stands. Nothing beats 19
          here. The first bidder always opens: their pass counts as a bid of 16.
        </p>
        <p>
          While your side holds the bid, you can only pass. Whoever has passed bids no more until all eight cards are
          dealt.
        </p>
      </>
    ),
  },
  'high-ask': {
    heading: 'High Asking — 21 to 28',
    // Against a bid of 28, the bidder's side may miss one of the 29 points. If the defenders take
    // 2, it has 27 and the bid fails.
    body: () => (
      <>
        <p>
          With all eight cards in hand, the side that does <b>not</b> hold the bid may open again, at <b>21</b> or more.
          Each counter comes from the other side and must be higher, up to 28. Here, too, whoever has passed bids no
          more. If nobody opens, the first bid stands.
        </p>
        <BidLadder bids={KESTANI_SECOND_PHASE_BIDS} highlightFrom={KESTANI_SECOND_PHASE_BIDS[0]} />
        <p>
          A new high bidder picks a new trump. <b>28</b> is the highest bid and the rarest contract: it leaves the
          defenders a single point.
        </p>
      </>
    ),
  },
  'hidden-kestani': {
    heading: 'Hidden Kestani',
    // The trump card remains one of the bidder's eight cards, so the hand still lasts eight
    // tricks. The open trump needs three things in a row: the first bid, being outbid in the high
    // asking, and winning the bid back with a new trump.
    body: () => (
      <>
        <p>
          The high bidder picks one card of their hand as the trump card, and its suit becomes trump. This secret is the{' '}
          <i>kestani</i> (<Bn>কেস্তানি</Bn>). The card stays in the hand and can be played like any other.
        </p>
        <ul>
          <li>The bidder sees the trump card.</li>
          <li>The other three, the partner too, see only a closed card.</li>
          <li>The suit of that card is the trump suit for the whole hand.</li>
        </ul>
        <Callout title="Why hidden?">
          The defenders must work the trump out: from what the bidder leads, from how the partner plays, and from the
          cards that have fallen.
        </Callout>
        <p>
          There is one exception. A first bidder who takes the bid back in the high asking and picks a new trump may
          show it at once: an <i>open trump</i>.
        </p>
      </>
    ),
  },
  'trump-reveal': {
    heading: 'Trump Reveal',
    // An example of the rule: hearts are led and the hidden trump is spades. A player without
    // hearts who lays a spade face down reveals the trump, and the spade can win. A club laid the
    // same way stays closed and cannot.
    body: () => (
      <>
        <p>
          Nobody asks for the trump. It comes to light when somebody who cannot follow suit plays a card of the trump
          suit <b>face down</b>: that card reveals it at once.
        </p>
        <h3>Reveal protocol</h3>
        <ul>
          <li>If you hold the led suit, you must follow it, face up.</li>
          <li>If you don’t, and the trump is still hidden, you play any card face down.</li>
          <li>
            Is that card a trump, everybody learns the suit and the card counts as a trump. Any other card stays closed
            and cannot win the trick.
          </li>
          <li>From then on all cards are played face up, and whoever cannot follow may trump.</li>
        </ul>
        <Callout title="⚠ Bidder protection" tone="warning">
          A trump’s owner who leads the first trick must lead another suit while the trump is hidden, unless every card
          in their hand is a trump.
        </Callout>
      </>
    ),
  },
  'follow-suit': {
    heading: 'Follow Suit & Play',
    // The closing bracket has a line of its own after the chapter number. JSX drops the line break
    // between them, so no gap appears, while the space before the number needs the explicit `{'
    // '}`. By the rule for winning a trick, even a 7 of trumps beats the Jack of the led suit.
    body: () => (
      <>
        <ul>
          <li>The seat after the dealer leads the first trick, whoever won the bidding.</li>
          <li>The others play anti-clockwise. Whoever holds the led suit must follow it.</li>
          <li>
            Whoever doesn’t may play any card: face down while the trump is hidden (Chapter{' '}
            {chapterNumber('trump-reveal')}
            ), face up after that.
          </li>
          <li>The highest trump wins the trick; without one, the highest card of the led suit.</li>
          <li>The winner of a trick leads the next one.</li>
          <li>
            After eight tricks, the winner of the last one adds <b>1 bonus point</b>. It turns 28 into 29, and gives the
            game its number.
          </li>
        </ul>
        <Callout title="Tactic">
          Keep your point cards, J, 9, A and 10, for tricks that your side will win. And watch what your partner leads:
          it tells you where their strength is.
        </Callout>
      </>
    ),
  },
  'match-scoring': {
    heading: 'Match Scoring',
    // The sentence speaks of both teams but reads the value of team A, so it holds only while both
    // start with equal life points. As an example of the direction: with a bid of 17, taking 17
    // points costs the defenders, and taking 16 costs the bidder's side.
    body: () => (
      <>
        <p>
          Both teams start a match with <b>{STARTING_LIFE_POINTS.A} life points</b>. Only the side that loses a hand
          loses life points, and the first side at 0 loses the match.
        </p>
        <p>
          <b>Penalty direction:</b> a bid that is made costs the defenders, a bid that fails costs the bidder’s side.
          How much depends on the bid.
        </p>
        <h3>Penalty by bid bracket</h3>
        <PenaltyTable heads={['Bracket', 'Bidder fails → −', 'Bidder makes → −']} brackets={BRACKETS} />
        <Callout title="Fair play">
          Virtual play only: no money, no betting. The rules engine checks every bid and every card.{' '}
          <Link to={PRODUCTS.kestani29.routes.play}>Try a Quick Play match →</Link>
        </Callout>
      </>
    ),
  },
}

/**
 * Looks at the map's own keys only, so an inherited name such as "constructor" does not pass as a
 * chapter.
 */
const isChapter = (id: string): id is KestaniRuleChapterId => Object.hasOwn(CHAPTERS, id)

/**
 * Accepts any string, and returns null for an id without a chapter, so the caller can tell that
 * there is nothing to show.
 */
export function renderKestaniRuleChapter(id: string): ReactNode {
  // This check has to come first: for an unknown id the lookup gives undefined, and taking
  // `heading` from it would throw.
  if (!isChapter(id)) return null
  const { heading, body } = CHAPTERS[id]
  // `body` is called as a plain function, not rendered as a component. A hook inside a body would
  // therefore belong to the component that calls this function, and would break React's rules when
  // the chapter changes.
  return (
    <ChapterSection number={chapterNumber(id)} heading={heading}>
      {body()}
    </ChapterSection>
  )
}
