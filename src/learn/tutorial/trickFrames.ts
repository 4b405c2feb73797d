/*
 * Lists the steps for four tricks, the scorecard and the finish, in the order they are played.
 * Each step asks for the table of one trick at one moment: the number of cards played so far, or
 * 'won' for the result. Where the player must move, a third argument lists the cards offered, and
 * the card after it is the one that advances. The scores in the texts are running totals, so a
 * changed card alters the later ones, too: 35, then 35 + 52 = 87, then 87 + 40 = 127.
 */
import { createChapterFrames, type TutorialFrame } from './tutorialFrame'
import { SCORECARD_TABLE, trickTable } from './tutorialTable'

/**
 * Clara leads, so the player is second and moves when one card lies on the table. The count then
 * climbs from 2 to 4 while Hannah and Victor follow, and 'won' closes the trick. J♦ is the only
 * card offered, because it is the only diamond in the hand and diamonds were led.
 */
const firstTrick = createChapterFrames('trick-1')
/**
 * The player leads, so the move comes at a count of 0, the same table position as the
 * introduction. By the rules nearly any card could be led, but only Q♥ is offered, since the later
 * steps tell what the others play on it. The stage compares the group with 'trick-2' to show the
 * reason for this while the trick is empty, so the name must stay the same in both places.
 */
const secondTrick = createChapterFrames('trick-2')
/**
 * Victor leads and Clara follows before the player, so two watched steps come first and the move
 * is at a count of 2. Two cards are offered, but only Q♣ advances: 9♣ is legal and counts as a
 * wrong move. With Q♣ the other team gets 30 + 3 + 2 + 0 = 35 points, with 9♣ it would get 53. The
 * 9♣ that is kept is offered again in trick 4.
 */
const thirdTrick = createChapterFrames('trick-3')
/**
 * All five cards left in the hand are offered, because the player has no diamond to follow with,
 * yet only J♠ advances. The two steps around the hidden trump last 2400 ms instead of 800 to 950,
 * which leaves time to read the announcement and see the cards turn up. Afterwards the teams have
 * 127 and 35 points, so 304 − 162 = 142 are still to be won. The player's team needs 93 of them
 * and the others 50, which is why the scorecard calls the hand undecided. The stage recognises the
 * last step by its id 'finish'.
 */
const fourthTrick = createChapterFrames('trick-4')

/**
 * The steps of the tutorial for the four tricks and their result. While bots play, the steps advance after a short
 * time, and the next step explains the bots' cards.
 */
export const TRICK_FRAMES: readonly TutorialFrame[] = [
  firstTrick.read('t1-intro', trickTable(1, 0), {
    title: 'Trick 1 — Clara leads',
    body: [
      'To lead is to play the first card. It sets the suit: whoever holds that suit must play it, too. This is called following.',
      'The strongest card of that suit wins, unless somebody plays a trump.',
    ],
  }),
  firstTrick.play('t1-player-A-diamonds', trickTable(1, 1, 'D-J'), 'D-J', {
    title: 'Play J♦',
    body: ['Clara led 7♦, so everybody must follow with a diamond. J♦ is the only one you have: tap it.'],
    reasoning: 'It beats 7♦, and no diamond is stronger.',
  }),
  firstTrick.watch('t1-after-p1', trickTable(1, 2), 850, {
    title: 'Hannah plays…',
    body: ['She must follow diamonds.'],
  }),
  firstTrick.watch('t1-after-p2', trickTable(1, 3), 850, { title: 'Victor plays…', body: ['He must follow, too.'] }),
  firstTrick.watch('t1-after-p3', trickTable(1, 4), 850, {
    title: 'All four have played',
    body: ['Which diamond is the strongest?'],
  }),
  firstTrick.read('t1-winner', trickTable(1, 'won'), {
    title: 'Trick 1 — won!',
    body: [
      'Clara 7♦, you J♦, Hannah Q♦, Victor K♦. All followed, and your J♦ was the strongest.',
      'You take all four cards: 30 (J) + 3 (K) + 2 (Q) + 0 (7) = 35 points.',
    ],
    reflection: 'Your team has 35 of the 220 points it needs.',
  }),
  secondTrick.read('t2-intro', trickTable(2, 0), {
    title: 'Trick 2 — your lead',
    body: [
      'Who wins a trick leads the next one, with any card. Only your locked J♠ may not lead while it is hidden.',
      'Keep your spades, they win tricks later. None of your other cards is sure to win, so lead a cheap one.',
    ],
  }),
  secondTrick.play('t2-player-9-hearts', trickTable(2, 0, 'H-Q'), 'H-Q', {
    title: 'Lead Q♥',
    body: ['Tap Q♥. Whoever holds hearts must follow.'],
    reasoning:
      'If Hannah or Clara wins, Q♥ costs you only 2 points. If Victor has the strongest heart, he wins for both of you.',
  }),
  secondTrick.watch('t2-after-p1', trickTable(2, 1), 850, {
    title: 'Hannah plays…',
    body: ['She must follow hearts.'],
  }),
  secondTrick.watch('t2-after-p2', trickTable(2, 2), 950, {
    title: 'Victor plays J♥ — sweeps!',
    body: ['The strongest heart of all. It beats Hannah’s 9♥.'],
  }),
  secondTrick.watch('t2-after-p3', trickTable(2, 3), 850, {
    title: 'Clara plays…',
    body: ['She must follow, and cannot beat J♥.'],
  }),
  secondTrick.read('t2-winner', trickTable(2, 'won'), {
    title: 'Trick 2 — partner sweeps!',
    body: [
      'You Q♥, Hannah 9♥, Victor J♥, Clara 8♥. Your queen was beaten, but your partner had the strongest heart.',
      '30 (J) + 20 (9) + 2 (Q) + 0 (8) = 52 points. What Victor wins counts for you, too.',
    ],
    reflection: 'Your team has 87 of 220.',
  }),
  thirdTrick.read('t3-intro', trickTable(3, 0), {
    title: 'Trick 3 — Victor leads',
    body: ['Victor won, so he leads. If you have the suit that he plays, you must follow.'],
  }),
  thirdTrick.watch('t3-after-p3-lead', trickTable(3, 1), 850, {
    title: 'Victor led K♣',
    body: ['Clubs. Clara is next, then you.'],
  }),
  thirdTrick.watch('t3-after-p4', trickTable(3, 2), 950, {
    title: 'Clara plays J♣ — takes the trick',
    body: ['You must still follow clubs.'],
  }),
  thirdTrick.play('t3-player-Q-clubs', trickTable(3, 2, 'C-Q C-9'), 'C-Q', {
    title: 'Play Q♣ — sub low',
    body: ['You may play Q♣ or 9♣, but neither beats Clara’s J♣. So play the cheaper one, “sub low”: tap Q♣.'],
    reasoning: 'The trick is lost, so give away little: Q♣ costs 2 points, 9♣ would cost 20.',
  }),
  thirdTrick.watch('t3-after-p1', trickTable(3, 3), 850, {
    title: 'Hannah plays last…',
    body: ['She follows. Clara’s J♣ stays on top.'],
  }),
  thirdTrick.read('t3-winner', trickTable(3, 'won'), {
    title: 'Trick 3 — Clara takes it',
    body: [
      'Victor K♣, Clara J♣, you Q♣, Hannah 8♣. J♣ was the strongest club.',
      '30 (J) + 3 (K) + 2 (Q) + 0 (8) = 35 points for the other team.',
    ],
    reflection: 'You saved 9♣. You have 87 of 220, they have 35 of 85.',
  }),
  fourthTrick.read('t4-intro', trickTable(4, 0), {
    title: 'Trick 4 — Clara leads',
    body: ['Clara won, so she picks the suit. If you cannot follow it, your trump may save the trick.'],
  }),
  fourthTrick.watch('t4-after-p4-lead', trickTable(4, 1), 950, {
    title: 'Clara led 8♦ — your turn',
    body: ['You have no diamond left.'],
  }),
  fourthTrick.play('t4-player-J-spades-reveal', trickTable(4, 1, 'S-J S-9 S-A S-10 C-9'), 'S-J', {
    title: 'Play J♠ — your trump',
    body: ['Without a diamond you may play any card. It goes “closed”: face down. Tap J♠, the card you locked.'],
    reasoning:
      'A trump beats every diamond, and nothing beats J♠. Once all have played, it turns up and all know the trump.',
  }),
  fourthTrick.watch('t4-after-p1-reveal', trickTable(4, 2), 2400, {
    title: 'J♠ lies face down',
    body: ['The table announces that you open the trump, but not yet its suit. Hannah is next.'],
    reflection: 'Of your cards, only the one you locked opens the trump.',
  }),
  fourthTrick.watch('t4-after-p2', trickTable(4, 3), 800, {
    title: 'Hannah plays face down',
    body: ['She has no diamond, either.'],
  }),
  fourthTrick.watch('t4-after-p3', trickTable(4, 4), 2400, {
    title: 'Trump revealed — Spades!',
    body: ['Victor followed with 10♦. Now the hidden cards turn up.'],
  }),
  fourthTrick.read('t4-winner', trickTable(4, 'won'), {
    title: 'Trick 4 — trump captures!',
    body: [
      'Clara 8♦, you J♠, Hannah 8♠, Victor 10♦. Trumps beat diamonds, and your J♠ is the stronger trump.',
      '30 (J) + 10 (10) + 0 (8) + 0 (8) = 40 points.',
    ],
    reflection: 'Your team has 127 of 220. Hannah’s spade would have opened the trump, too.',
  }),
  createChapterFrames('scorecard').read('scorecard', SCORECARD_TABLE, {
    title: 'Scorecard so far',
    body: [
      'You and Victor have 127 of your 220 points, Hannah and Clara 35 of their 85. The four tricks to go would decide.',
      'A hand ends early once the cards left cannot change who wins.',
      'The 10 dots are a team’s lifelines. Losing a hand costs some, and the team without any loses the match.',
    ],
  }),
  createChapterFrames('finish').read('finish', SCORECARD_TABLE, {
    title: 'You’re ready to play',
    body: [
      'Bid, hide a trump, win tricks, count points: you have done it all. Quick Play deals you a live hand.',
      'Practice mode never awards coins, XP, trophies or match progress.',
    ],
  }),
]
