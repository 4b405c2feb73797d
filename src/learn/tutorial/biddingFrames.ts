/*
 * Lists the first 11 steps of the tutorial in the order they are played, each pairing a prepared
 * table with the coach's words. The method that builds a step also decides what ends it: reading
 * steps offer Continue, bids and the trump pick wait for one given move, and watched steps run for
 * a number of milliseconds. The words quote cards and points from the table, so both must change
 * together. Cards written like J♠ are drawn as small cards, and the paragraphs of one step must
 * differ, because their text is their React key.
 */
import { createChapterFrames, type TutorialFrame } from './tutorialFrame'
import { BIDDING_TABLES as table } from './tutorialTable'

/**
 * Both steps show the same dealt table, and so does the first bidding step: only the coach's words
 * change.
 */
const welcome = createChapterFrames('welcome')
/**
 * The value given to a bid step is the one that advances it, so it must match the text. Here it is
 * 70, one step above Clara's 60. The hand is worth 30 + 20 + 11 + 10 = 71 at this point.
 */
const bidding = createChapterFrames('bidding')
/**
 * The card id is the suit, then the rank: S-J is J♠. The stage test relies on the 2200 ms of the
 * watched step and must be changed with it.
 */
const trump = createChapterFrames('trump')
/**
 * Two steps share one table here, first to explain the call and then to make it. A bid of 120
 * needs 220 points, so the others stop it with 205 − 120 = 85, as 304 − 85 leaves 219. The 125
 * points in the hand are the 71 from before plus J♦ 30, 9♣ 20, Q♥ 2 and Q♣ 2.
 */
const highBid = createChapterFrames('high-ask')

/** The steps of the tutorial from the welcome to the last bid. */
export const BIDDING_FRAMES: readonly TutorialFrame[] = [
  welcome.read(
    'welcome',
    table.dealt,
    {
      title: 'Welcome to Velmora 304',
      body: [
        'We play one real hand: bidding, then a trump, the suit that beats all others, then four tricks. I guide every move.',
        'A trick is four cards, one from each player. The strongest card wins all four and their points.',
        'The ringed panel shows the bid, the trump and the trick.',
      ],
    },
    { kind: 'region', testid: 'chip-phase' },
  ),
  welcome.read('seats', table.dealt, {
    title: 'Your seat, your partner',
    body: [
      'You sit at the bottom. Victor, at the top, is your partner: what he wins counts for you, too.',
      'Hannah on the right and Clara on the left play against you. Turns go anti-clockwise: You, Hannah, Victor, Clara.',
    ],
  }),
  bidding.read('first-deal', table.dealt, {
    title: 'First four cards',
    body: [
      'From strongest to weakest, with their points: J = 30, 9 = 20, A = 11, 10 = 10, K = 3, Q = 2, 8 = 0, 7 = 0.',
      'Yours make 71: J♠ 30, 9♠ 20, A♠ 11, 10♠ 10. Four cards worth 60 or more are strong.',
      'All 32 cards together hold 304 points. That gave the game its name.',
    ],
  }),
  bidding.read('bid-p4-opens', table.claraOpened, {
    title: 'Clara opened at 60',
    body: [
      'A bid is a promise: with 60 her team must win 60 + 100 = 160 points. The highest bidder chooses the trump.',
      'The steps are 60, 70, 80, 90 and 100. There is no 110.',
    ],
    reasoning: 'Your cards are strong and of one suit, so bid higher. 70 is enough.',
  }),
  bidding.bid('bid-player-70', table.yourBid, 70, {
    title: 'Counter to 70',
    body: ['To counter is to bid higher: tap 70. In a match you also pick the trump here.'],
    reasoning: 'With J♠ as your trump you hold a 30-point card that nothing can beat.',
  }),
  bidding.read('bid-closed', table.bidWon, {
    title: 'You won the bid at 70',
    body: ['Nobody went higher. Now you choose the trump: you lock one of your cards, and its suit is the trump.'],
    reflection: 'One step above Clara was enough, and the choice is yours.',
  }),
  trump.pickTrump('trump-pick', table.trumpPick, 'S-J', {
    title: 'Lock your trump',
    body: [
      'Tap J♠. Spades become your trump. It is “closed”: hidden until you play it, or somebody else plays a trump face down.',
    ],
    reasoning: 'A jack is the strongest card of its suit. As a trump it beats every card in the game.',
  }),
  trump.watch('trump-locked', table.trumpLocked, 2200, {
    title: 'Trump locked: closed',
    body: ['Only you see the lock on J♠. The last four cards are on their way.'],
    reflection: 'The others see just the word “Closed”.',
  }),
  highBid.read('high-ask-explain', table.highAsk, {
    title: 'High Ask: 120–150',
    body: [
      'All have eight cards now and may bid once more: 120, 130, 140 or 150. After a call only the other team may go higher.',
    ],
    reasoning: 'If Hannah or Clara called now, they would choose a new trump. You can call first.',
  }),
  highBid.bid('high-ask-call-120', table.highAsk, 120, {
    title: 'Call 120',
    body: ['Tap 120, or confirm it. Your team must then win 220 of the 304 points.'],
    reasoning: 'You hold 125 points yourself, with the four best trumps and J♦. With Victor you can chase 220.',
  }),
  highBid.read('high-ask-closed', table.bidClosed, {
    title: 'Final bid: 120',
    body: [
      'Hannah and Clara passed. You need 120 + 100 = 220 points. With 85 they stop you: only 219 would be left.',
      'Open would show your trump to all. Keep it hidden: tap Closed.',
    ],
    reflection: 'The bid is yours. Clara opened the bidding, so she plays the first card.',
  }),
]
