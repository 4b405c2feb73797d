/**
 * Holds the rule chapters in a fixed order and derives the chapter types from that list, so the
 * data is the single source for both. The numbers in the summaries depend on each other: with a
 * bid of 70 the bidder needs 170 and the opponents 205 − 70 = 135. Together that is 305, one more
 * than the 304 points in the deck, so a fully counted hand has exactly one winner.
 */
export const RULE_CHAPTERS = [
  {
    id: 'how-to-play',
    title: 'How to Play',
    summary: 'Four players · two teams · eight tricks · capture bid + 100.',
  },
  {
    id: 'deck-rank',
    title: 'Deck & Ranking',
    summary: '32 cards · J · 9 · A · 10 · K · Q · 8 · 7 strongest → weakest.',
  },
  { id: 'card-points', title: 'Card Points', summary: 'J = 30 · 9 = 20 · A = 11 · 10 = 10 · K = 3 · Q = 2 · 8/7 = 0.' },
  { id: 'scoring', title: 'Scoring', summary: 'Bidder target = bid + 100. Opponent threshold = 205 − bid.' },
  { id: 'first-ask', title: 'First Asking', summary: 'Open at 60 · climb in steps of 10 to 100 · 110 never valid.' },
  {
    id: 'high-ask',
    title: 'High Asking',
    summary: 'Any player may call 120 · opponents counter higher, up to 150.',
  },
  {
    id: 'bidding-trump',
    title: 'Bidding & Trump',
    summary: 'Full bid ladder + bidder-picks-trump (open or closed).',
  },
  {
    id: 'closed-trump',
    title: 'Closed Trump',
    summary: 'Trump suit known only to its owner until a legal reveal.',
  },
  { id: 'follow-suit', title: 'Follow Suit', summary: 'Follow the led suit if possible · play any card if not.' },
  {
    id: 'invalid-hands',
    title: 'Invalid Hands',
    summary: 'D1–D5 invalid-hand conditions trigger a same-dealer redeal.',
  },
  {
    id: 'match-scoring',
    title: 'Match Scoring',
    summary: 'Each team starts at 10 life-points · first to 0 loses the match.',
  },
] as const

export type RuleChapter = (typeof RULE_CHAPTERS)[number]
/**
 * Because of `as const`, this is a union of the literal ids, not `string`: a mistyped id fails to
 * compile.
 */
export type RuleChapterId = RuleChapter['id']
