import { useState } from 'react'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button } from '../../shell/controls/Button'
import { RuleChapterIcon } from '../rules/RuleChapterIcon'
import { renderRuleChapter } from '../rules/renderRuleChapter'
import { RULE_CHAPTERS, type RuleChapter } from '../rules/ruleChapters'
import './RulesPage.css'

export function RulesPage() {
  const [chapter, setChapter] = useState<RuleChapter | null>(null)
  return (
    <PremiumPageShell
      title={chapter ? chapter.title : 'Learn 304'}
      subtitle={
        chapter ? 'Certified rule chapter' : 'Master the official 304 rule set — bidding, trump, scoring, team play.'
      }
      backTo="/lobby"
      noScroll
      testId="rules-page"
    >
      {chapter ? (
        <ChapterDetail chapter={chapter} onBack={() => setChapter(null)} />
      ) : (
        <ChapterGrid onOpen={setChapter} />
      )}
    </PremiumPageShell>
  )
}

const ChapterGrid = ({ onOpen }: { onOpen: (chapter: RuleChapter) => void }) => (
  <section className="rules-hub" data-testid="rules-hub" aria-label="Learn 304 chapter overview">
    <h2 data-testid="rules-overview-title">Choose a Chapter</h2>
    <p>
      Tap any premium chapter to open the certified rule detail. Each card opens that chapter only — no scrolling
      rulebook.
    </p>
    <ul className="rules-grid" data-testid="rules-card-grid">
      {RULE_CHAPTERS.map((chapter) => (
        <li key={chapter.id}>
          <button
            type="button"
            className="rules-card"
            data-testid={`rules-card-${chapter.id}`}
            aria-label={`${chapter.title} — open chapter`}
            onClick={() => onOpen(chapter)}
          >
            <RuleChapterIcon chapter={chapter.id} />
            <strong>{chapter.title}</strong>
            <span>{chapter.summary}</span>
          </button>
        </li>
      ))}
    </ul>
  </section>
)

const ChapterDetail = ({ chapter, onBack }: { chapter: RuleChapter; onBack: () => void }) => (
  <section
    className="rules-detail"
    data-testid={`rules-detail-${chapter.id}`}
    aria-label={`${chapter.title} — certified rule chapter`}
    // biome-ignore lint/a11y/noNoninteractiveTabindex: a text that scrolls is read by keyboard, too
    tabIndex={0}
  >
    <Button size="small" data-testid="rules-detail-back" aria-label="Back to all chapters" onClick={onBack}>
      ← All Chapters
    </Button>
    {renderRuleChapter(chapter.id)}
  </section>
)
