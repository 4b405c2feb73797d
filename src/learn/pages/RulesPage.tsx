/*
 * Shows the rules of 304 as a list of chapters or as one open chapter, within the same page shell.
 * The open id is held by `useOpenPart`, and the chapter found for it sets the title, the subtitle
 * and what `RuleBook` displays. `RuleBook` reports clicks through `open` and `close`, which leads
 * to a new render with the other view.
 */
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { HeroHead } from '../../shell/controls/HeroHead'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { currentProduct } from '../../shell/product/product'
import { RuleBook } from '../rules/RuleBook'
import { RuleChapterIcon } from '../rules/RuleChapterIcon'
import { renderRuleChapter } from '../rules/renderRuleChapter'
import { RULE_CHAPTERS } from '../rules/ruleChapters'

export function RulesPage() {
  const { openId, open, close } = useOpenPart()
  // No open id, or one that matches no chapter, gives null, and null means the list.
  const chapter = RULE_CHAPTERS.find(({ id }) => id === openId) ?? null
  return (
    <PremiumPageShell
      title={chapter ? chapter.title : 'Learn 304'}
      subtitle={
        chapter ? 'Certified rule chapter' : 'Master the official 304 rule set — bidding, trump, scoring, team play.'
      }
      backTo={currentProduct().routes.lobby}
      noScroll
      testId="rules-page"
    >
      <RuleBook
        chapters={RULE_CHAPTERS}
        open={chapter}
        onOpen={open}
        onClose={close}
        label="Learn 304 chapter overview"
        intro={
          <HeroHead
            title={<span data-testid="rules-overview-title">Choose a Chapter</span>}
            aside="Tap any premium chapter to open the certified rule detail. Each card opens that chapter only — no scrolling rulebook."
          />
        }
        iconOf={({ id }) => <RuleChapterIcon chapter={id} />}
        bodyOf={({ id }) => renderRuleChapter(id)}
        backText="← All Chapters"
      />
    </PremiumPageShell>
  )
}
