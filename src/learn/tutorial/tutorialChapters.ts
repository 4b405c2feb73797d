/**
 * Gives each chapter of the tutorial an id, a label and a place in the order. Labels and ids share
 * one table, while the separate list decides the numbers that `chapterPosition` returns.
 */
const TUTORIAL_CHAPTER_LABELS = {
  welcome: 'Welcome',
  bidding: 'Bidding',
  trump: 'Trump pick',
  'high-ask': 'High Ask',
  'trick-1': 'Trick 1',
  'trick-2': 'Trick 2',
  'trick-3': 'Trick 3',
  'trick-4': 'Trick 4',
  scorecard: 'Scorecard',
  finish: 'Finish',
} as const

export type TutorialChapter = keyof typeof TUTORIAL_CHAPTER_LABELS

/**
 * A chapter missing from this list still compiles, but `chapterPosition` would return index 0 for
 * it.
 */
export const TUTORIAL_CHAPTERS: readonly TutorialChapter[] = [
  'welcome',
  'bidding',
  'trump',
  'high-ask',
  'trick-1',
  'trick-2',
  'trick-3',
  'trick-4',
  'scorecard',
  'finish',
]

/** Returns the parts of a text such as "Lesson 5 of 10 · Trick 1". */
export function chapterPosition(chapter: TutorialChapter) {
  return {
    index: TUTORIAL_CHAPTERS.indexOf(chapter) + 1,
    total: TUTORIAL_CHAPTERS.length,
    label: TUTORIAL_CHAPTER_LABELS[chapter],
  }
}
