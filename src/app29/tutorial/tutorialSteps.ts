/*
 * Holds the text of the tutorial as one ordered list, in English and Bengali, together with the
 * rule-book chapter that illustrates each lesson. The position in the list has a meaning beyond
 * display: `tutorialProgress` saves it as the player's step and finds a lesson by its id only when
 * a focus is given. Inserting or moving lessons therefore shifts the saved places. With a new
 * lesson at the front, a player saved at step 2 would return to the deal instead of the card
 * points.
 */
import type { KestaniRuleChapterId } from '../rules/kestaniRuleChapters'

/**
 * Ids must be unique, because the search for a focused lesson stops at the first match; a second
 * lesson with the same id could not be opened that way. Chapters may repeat: 'deal' and 'redeal'
 * both use 'dealing'. The two are separate sets of names even where they agree, as in
 * 'card-points', so one cannot stand in for the other: the lesson 'ranks' has the chapter
 * 'deck-rank'.
 */
export type KestaniTutorialStep = {
  /** Id of the lesson. With `?focus=` and this id, the tutorial opens at this lesson. */
  readonly id: string
  /**
   * Names the topic, while `title` gives the gist of the rule: "The deal" against "Four + four
   * cards".
   */
  readonly name: string
  /** Chapter of the rule book whose drawing is shown beside the lesson. */
  readonly chapter: KestaniRuleChapterId
  /**
   * English only, like `name`; neither has a Bengali counterpart in this type.
   */
  readonly title: string
  /**
   * The figures are plain text and recur in the title, the bullets and other lessons, so a changed
   * rule must be edited in each place. They have to add up: J, 9, A and 10 make 3 + 2 + 1 + 1 = 7
   * points a suit, four suits make 28, and the last trick brings the 29th. This is also why a bid
   * of 28 leaves the other side one point.
   */
  readonly body: string
  /**
   * Bengali text that condenses the body and does not translate it sentence by sentence. For the
   * first lesson it gives the players, the two sides and the 29 points but leaves out the seats
   * and the trump. Required, unlike the Bengali text of a bullet.
   */
  readonly bn: string
  /**
   * May be absent, as in 'ranks', so code that shows a lesson has to cope with undefined. Within a
   * bullet `bn` is optional too, although every bullet below has one. It can say less than `en`:
   * the last bullet of 'trump' mentions in Bengali only that the card stays in hand.
   */
  readonly bullets?: readonly { readonly en: string; readonly bn?: string }[]
}

/** The ten lessons of the tutorial. */
export const KESTANI_TUTORIAL_STEPS: readonly KestaniTutorialStep[] = [
  {
    id: 'overview',
    chapter: 'how-to-play',
    name: 'Overview',
    title: 'Welcome to Kestani 29',
    body: 'Four players sit in two partnerships: North and South against East and West. Each hand is worth 29 points, and the partnership with the higher bid picks the trump.',
    bn: 'চারজন খেলোয়াড়, দুই দল, প্রতি হাতে ২৯ পয়েন্ট।',
    bullets: [
      { en: 'Four players; your partner sits opposite you.', bn: 'আপনার সঙ্গী সামনে বসে।' },
      { en: '32 cards: J, 9, A, 10, K, Q, 8 and 7 of each suit.', bn: '৩২টি তাস, প্রতি রঙে আটটি।' },
      { en: '29 points a hand: 28 from cards, 1 for the last trick.', bn: 'তাসে ২৮, শেষ পিঠে ১।' },
    ],
  },
  {
    id: 'deal',
    chapter: 'dealing',
    name: 'The deal',
    title: 'Four + four cards',
    body: 'Everybody gets four cards and the first bidding begins. Then the other four come, so that each player holds eight.',
    bn: 'প্রথমে চারটি তাস, বিডের পরে আরও চারটি।',
    bullets: [
      { en: 'First deal: 4 cards each.', bn: 'প্রথমে ৪টি তাস।' },
      { en: 'First bidding: 16 to 19.', bn: 'প্রথম বিড ১৬ থেকে ১৯।' },
      { en: 'Second deal: 4 more, 8 in all.', bn: 'আরও ৪টি, মোট ৮টি।' },
    ],
  },
  {
    id: 'card-points',
    chapter: 'card-points',
    name: 'Card points',
    title: 'J = 3 · 9 = 2 · A = 1 · 10 = 1',
    body: 'Only four ranks score. Kings, Queens, Eights and Sevens are worth nothing by themselves, but they can still take a trick.',
    bn: 'শুধু গোলাম, নয়, টেক্কা আর দশে পয়েন্ট আছে।',
    bullets: [
      { en: 'Jack: 3 points, the most of all.', bn: 'গোলাম ৩ পয়েন্ট।' },
      { en: 'Nine: 2 points.', bn: 'নয় ২ পয়েন্ট।' },
      { en: 'Ace and Ten: 1 point each.', bn: 'টেক্কা ও দশ ১ পয়েন্ট।' },
      { en: 'King, Queen, Eight, Seven: nothing.', bn: 'সাহেব, বিবি, আট, সাত শূন্য।' },
    ],
  },
  {
    id: 'ranks',
    chapter: 'deck-rank',
    name: 'Rank order',
    title: 'J beats 9 beats A beats 10',
    body: 'From high to low the cards rank J, 9, A, 10, K, Q, 8, 7. The Jack is both the strongest card and the most valuable one.',
    bn: 'ক্রম: গোলাম, নয়, টেক্কা, দশ, সাহেব, বিবি, আট, সাত।',
  },
  {
    id: 'bidding',
    chapter: 'first-ask',
    name: 'The bid',
    title: 'First phase: 16-19',
    body: 'With four cards in hand each player in turn bids 16, 17, 18 or 19, or passes. A bid promises that your partnership will take at least that many points.',
    bn: 'চার তাসে ১৬ থেকে ১৯ পর্যন্ত বিড করুন, অথবা পাস দিন।',
    bullets: [
      { en: 'Bids on four cards: 16, 17, 18 or 19.', bn: 'চার তাসে বিড ১৬ থেকে ১৯।' },
      { en: '20 is never a bid.', bn: '২০ কখনও বিড নয়।' },
      {
        en: 'You may pass, unless you bid first: whoever opens bids 16 at least.',
        bn: 'প্রথম জনকে অন্তত ১৬ বিড করতেই হয়।',
      },
    ],
  },
  {
    id: 'high-bid',
    chapter: 'high-ask',
    name: 'High bid',
    title: 'Second phase: 21-28',
    body: 'With all eight cards the bid can rise to 21 and up to 28. If another player takes the bid, they pick a new trump; the owner of the trump keeps it. A bid of 28 leaves the other side a single point.',
    bn: 'আট তাসে বিড ২১ থেকে ২৮ পর্যন্ত উঠতে পারে।',
    bullets: [
      { en: 'Bids on eight cards: 21 to 28.', bn: 'আট তাসে বিড ২১ থেকে ২৮।' },
      {
        en: 'Only a first bidder who takes the bid back with 21 or more may open the trump.',
        bn: 'শুধু প্রথম জনের নিজের ২১ বা বেশি বিডে তুরুপ খোলা যায়।',
      },
      { en: '28 is the highest bid.', bn: 'সর্বোচ্চ বিড ২৮।' },
    ],
  },
  {
    id: 'trump',
    chapter: 'hidden-kestani',
    name: 'Picking the trump',
    title: 'Hidden by default',
    body: 'The winner of the bidding taps a card of their hand: its suit becomes trump. It stays hidden until a trump is played face down, which reveals it at once. From then on trumps beat all other suits.',
    bn: 'তুরুপ লুকানো থাকে; উল্টো করে তুরুপ খেললে তা প্রকাশ পায়।',
    bullets: [
      { en: 'The trump stays hidden at first.', bn: 'শুরুতে তুরুপ গোপন।' },
      {
        en: 'Who lacks the led suit plays face down; a trump played so reveals the suit.',
        bn: 'রঙ না থাকলে তাস উল্টো পড়ে; সেটি তুরুপ হলে প্রকাশ পায়।',
      },
      {
        en: 'The trump card stays in hand; only the very first card may not be a hidden trump of your own.',
        bn: 'তুরুপের তাসটি হাতেই থাকে।',
      },
    ],
  },
  {
    id: 'tricks',
    chapter: 'follow-suit',
    name: 'Playing tricks',
    title: 'Follow suit · trump beats all',
    body: 'The player to the dealer’s right leads. Whoever holds the led suit must follow it. The highest card of that suit takes the trick, unless a trump was played: then the highest trump does.',
    bn: 'চালের রঙ থাকলে দিতেই হবে; তুরুপ সব রঙকে হারায়।',
    bullets: [
      { en: 'Follow the led suit if you can.', bn: 'রঙ থাকলে রঙ দিন।' },
      { en: 'If you cannot, play a trump or throw a card away.', bn: 'না থাকলে তুরুপ বা অন্য তাস।' },
      { en: 'The highest trump beats the led suit.', bn: 'বড় তুরুপ পিঠ নেয়।' },
    ],
  },
  {
    id: 'scoring',
    chapter: 'match-scoring',
    name: 'Scoring the hand',
    title: 'Bidder must meet the bid',
    body: 'Each partnership counts the points of its tricks, and the last trick brings one more. Bidders who reach their bid win the hand, else their opponents do. The losers pay life points; a match ends when a partnership has none of its 10 left.',
    bn: 'বিড পূরণ হলে হাত জেতা; ১০টি জীবন শেষ হলে ম্যাচ শেষ।',
    bullets: [
      { en: '28 card points and 1 for the last trick make 29.', bn: '২৮ আর ১ মিলে ২৯।' },
      { en: 'Bid reached: the bidders win the hand.', bn: 'বিড পূরণ: বিডার দল জেতে।' },
      { en: 'Bid missed: the opponents win it.', bn: 'বিড ব্যর্থ: বিপক্ষ জেতে।' },
    ],
  },
  {
    id: 'redeal',
    chapter: 'dealing',
    name: 'Invalid hands (D1-D5)',
    title: 'Five redeal safeguards',
    body: 'Some hands would be no game at all. The table finds them by itself, and the same dealer deals again. That is all you need: open Quick Play and take your seat.',
    bn: 'পাঁচ রকম অচল হাতে আবার তাস বাঁটা হয়। এবার Quick Play খেলুন।',
    bullets: [
      { en: 'D1: the first bidder’s four cards hold fewer than 2 points.', bn: 'প্রথম চার তাসে ২ পয়েন্টের কম।' },
      { en: 'D2: somebody’s first four cards are all of one suit.', bn: 'প্রথম চার তাস এক রঙের।' },
      { en: 'D3: at a bid of 21 or more the opponents hold no trump.', bn: 'বিপক্ষের হাতে তুরুপ নেই।' },
      { en: 'D4: somebody’s first four cards are the four Jacks.', bn: 'প্রথম চার তাসে চার গোলাম।' },
      { en: 'D5: somebody’s eight cards hold fewer than 3 points.', bn: 'আট তাসে ৩ পয়েন্টের কম।' },
    ],
  },
]

/**
 * Derived from the list so that it follows when lessons are added or removed. `tutorialProgress`
 * takes this number minus one as the highest index it opens from saved progress: with ten lessons,
 * a saved step of 12 becomes 9. The list must not be empty, or that limit would be -1 and point at
 * no lesson.
 */
export const KESTANI_TUTORIAL_STEP_COUNT = KESTANI_TUTORIAL_STEPS.length
