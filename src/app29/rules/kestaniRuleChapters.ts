/*
 * Lists the ten chapters of the rules in reading order and derives their types and numbers from
 * that list. A chapter's number is its position, so moving an entry renumbers the chapters after
 * it, along with references made through `chapterNumber`.
 */
import type { BookChapter } from '../../learn/rules/RuleBook'

/**
 * `as const` keeps the ids as literals, and `satisfies` checks the entries without widening them
 * to `BookChapter`.
 */
export const KESTANI_RULE_CHAPTERS = [
  { id: 'how-to-play', title: 'How to Play', summary: '4 players · 2 partnerships · race to 29' },
  { id: 'deck-rank', title: 'Deck & Ranking', summary: '32 cards · J › 9 › A › 10 ›' },
  { id: 'card-points', title: 'Card Points', summary: 'J=3 · 9=2 · A=1 · 10=1' },
  { id: 'dealing', title: 'Dealing', summary: '4 + 4 = 8 · anti-clockwise' },
  { id: 'first-ask', title: 'First Asking', summary: 'Bid ladder 16 – 19' },
  { id: 'high-ask', title: 'High Asking', summary: '21 – 28 high-stakes ladder' },
  { id: 'hidden-kestani', title: 'Hidden Kestani', summary: 'Bidder picks face-down' },
  { id: 'trump-reveal', title: 'Trump Reveal', summary: 'A trump played face down reveals it' },
  { id: 'follow-suit', title: 'Follow Suit & Play', summary: 'Must follow led suit if able' },
  { id: 'match-scoring', title: 'Match Scoring', summary: 'Life points · −2 / −3 / −4 by bracket' },
] as const satisfies readonly BookChapter[]

export type KestaniRuleChapter = (typeof KESTANI_RULE_CHAPTERS)[number]
/**
 * A new entry in the list extends this union, so each `Record` keyed by it fails to compile until
 * it covers the new chapter.
 */
export type KestaniRuleChapterId = KestaniRuleChapter['id']

/** Returns the number of a chapter, starting at 1. */
export const chapterNumber = (id: KestaniRuleChapterId): number =>
  KESTANI_RULE_CHAPTERS.findIndex((chapter) => chapter.id === id) + 1
