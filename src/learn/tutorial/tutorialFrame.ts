import type { TableView } from '../../engine/view/tableView'
import type { TutorialChapter } from './tutorialChapters'

/** One step of the tutorial: the state of the table, the coach's text, and the action that continues. */
export interface TutorialFrame {
  /** Id of the frame. With `?focus=` and this id, the tutorial page opens at this frame. */
  readonly id: string
  readonly group: TutorialChapter
  readonly state: TableView
  readonly coach: TutorialCoach
  readonly trigger: TutorialTrigger
}

export interface TutorialCoach {
  readonly title: string
  readonly body: readonly string[]
  readonly highlight: TutorialHighlight
  /** Why the suggested move is good. Shown before the move. */
  readonly reasoning?: string
  /** What the previous move has achieved. */
  readonly reflection?: string
}

/** The element that the coach highlights. */
export type TutorialHighlight =
  | { readonly kind: 'none' }
  | { readonly kind: 'region'; readonly testid: string }
  | { readonly kind: 'card-in-hand' | 'trump-pick'; readonly cardId: string }
  | { readonly kind: 'bid-value'; readonly value: number }

export type TutorialTrigger =
  | { readonly kind: 'tap-continue' }
  | { readonly kind: 'tap-bid'; readonly value: number }
  | { readonly kind: 'tap-trump' | 'tap-card'; readonly cardId: string }
  | { readonly kind: 'auto'; readonly delayMs: number }

type Lesson = Omit<TutorialCoach, 'highlight'>

const NO_HIGHLIGHT: TutorialHighlight = { kind: 'none' }

/**
 * Returns functions that create the frames of a chapter. There is one function for each way to reach the next frame,
 * such as a bid or a played card.
 */
export function createChapterFrames(group: TutorialChapter) {
  const frame = (
    id: string,
    state: TableView,
    coach: Lesson,
    trigger: TutorialTrigger,
    highlight = NO_HIGHLIGHT,
  ): TutorialFrame => ({ id, group, state, coach: { ...coach, highlight }, trigger })
  return {
    read: (id: string, state: TableView, coach: Lesson, highlight?: TutorialHighlight) =>
      frame(id, state, coach, { kind: 'tap-continue' }, highlight),
    watch: (id: string, state: TableView, delayMs: number, coach: Lesson) =>
      frame(id, state, coach, { kind: 'auto', delayMs }),
    bid: (id: string, state: TableView, value: number, coach: Lesson) =>
      frame(id, state, coach, { kind: 'tap-bid', value }, { kind: 'bid-value', value }),
    pickTrump: (id: string, state: TableView, cardId: string, coach: Lesson) =>
      frame(id, state, coach, { kind: 'tap-trump', cardId }, { kind: 'trump-pick', cardId }),
    play: (id: string, state: TableView, cardId: string, coach: Lesson) =>
      frame(id, state, coach, { kind: 'tap-card', cardId }, { kind: 'card-in-hand', cardId }),
  }
}
