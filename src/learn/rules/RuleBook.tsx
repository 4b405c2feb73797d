import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { useTestId } from '../../shell/product/testIds'
import '../../shell/controls/layout.css'
import './RuleBook.css'

export type BookChapter = { readonly id: string; readonly title: string; readonly summary: string }

type RuleBookProps<Chapter extends BookChapter> = {
  chapters: readonly Chapter[]
  open: Chapter | null
  onOpen: (id: string) => void
  onClose: () => void
  /** Heading and introduction above the list of chapters. */
  intro: ReactNode
  iconOf: (chapter: Chapter) => ReactNode
  bodyOf: (chapter: Chapter) => ReactNode
  /** Label of the link back to the list of chapters. */
  backText: string
  /** Optional text beside the back link, such as the chapter's position. */
  positionOf?: (chapter: Chapter) => ReactNode
  /** Accessible name of the list of chapters. */
  label: string
  testIds?: typeof TEST_IDS
  /** Additional class name for each chapter in the list. */
  cardClass?: string
}

const TEST_IDS = { hub: 'rules-hub', grid: 'rules-card-grid', card: 'rules-card', back: 'rules-detail-back' }

/** Shows the rules of a game: the list of all chapters, or the text of the open chapter. */
export function RuleBook<Chapter extends BookChapter>(props: RuleBookProps<Chapter>) {
  const {
    chapters,
    open,
    onOpen,
    onClose,
    intro,
    iconOf,
    bodyOf,
    backText,
    positionOf,
    testIds = TEST_IDS,
    label,
  } = props
  const testId = useTestId()
  if (open)
    return (
      <section
        className="rules-detail"
        data-testid={testId(`rules-detail-${open.id}`)}
        aria-label={`${open.title} — certified rule chapter`}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the text
        tabIndex={0}
      >
        <Button size="small" data-testid={testId(testIds.back)} aria-label="Back to all chapters" onClick={onClose}>
          {backText}
        </Button>
        {positionOf?.(open)}
        {bodyOf(open)}
      </section>
    )
  return (
    <section className="v-body rules-hub" data-testid={testId(testIds.hub)} aria-label={label}>
      {intro}
      <ul className="rules-grid" data-testid={testId(testIds.grid)}>
        {chapters.map((chapter) => (
          <li key={chapter.id}>
            <button
              type="button"
              className={`v-card v-tile rules-card ${props.cardClass ?? ''}`}
              data-lifts
              data-testid={testId(`${testIds.card}-${chapter.id}`)}
              aria-label={`${chapter.title} — open chapter`}
              onClick={() => onOpen(chapter.id)}
            >
              {iconOf(chapter)}
              <strong className="v-heading">{chapter.title}</strong>
              <span className="v-note">{chapter.summary}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
