/*
 * Presents the Kestani 29 rulebook as a grid of chapter cards, one of which can be open.
 * `useOpenPart` keeps the id of the open chapter, the page looks that id up in the chapter list,
 * and `RuleBook` gets the result together with functions that draw a chapter's icon, position and
 * body. The chapter texts sit in a module of their own that is imported dynamically, so the grid
 * does not have to wait for them.
 */
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { RuleBook } from '../../learn/rules/RuleBook'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { LazyPart } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { KestaniRuleChapterIcon } from '../rules/KestaniRuleChapterIcon'
import { chapterNumber, KESTANI_RULE_CHAPTERS } from '../rules/kestaniRuleChapters'
import '../frame/kestaniPage.css'
import './KestaniRulesPage.css'

const TEST_IDS = { hub: 'rules-hub', grid: 'rules-grid', card: 'rules-chapter', back: 'rules-back' }

/**
 * Created once at module level on purpose. Made inside the page, it would be a new component type
 * at each render, and React would discard and rebuild the open chapter.
 */
const CHAPTER_CONTENT = preloadedComponent(async () => {
  const { renderKestaniRuleChapter } = await import('../rules/renderKestaniRuleChapter')
  // Wraps the render function as a component, so that `LazyPart` can hand it the chapter id
  // through props.
  return ({ id }: { id: string }) => renderKestaniRuleChapter(id)
})

/** The rules of Kestani 29 in ten chapters. */
export function KestaniRulesPage() {
  const { openId, open, close } = useOpenPart()
  // An id that matches no chapter counts as nothing open, so the reader gets the chapter grid
  // instead of an empty chapter.
  const chapter = KESTANI_RULE_CHAPTERS.find(({ id }) => id === openId) ?? null
  return (
    <KestaniHubFrame page="rules">
      <div className="k29r-page" data-testid="kestani29-rules-root">
        <RuleBook
          chapters={KESTANI_RULE_CHAPTERS}
          open={chapter}
          onOpen={open}
          onClose={close}
          label="Rulebook of Kestani 29"
          testIds={TEST_IDS}
          cardClass="k29-alpona"
          intro={
            <div data-testid="kestani29-rules-intro">
              <HeroHead
                eyebrow="Learn Kestani 29"
                title={
                  <>
                    The Game of the Hidden Trump · <Bn>কেস্তানি ২৯</Bn>
                  </>
                }
                aside="Ten quick chapters. Tap any card to read the certified rules for that section. Every rule value is engine-validated — no handed-down legends, no house drift."
              />
            </div>
          }
          iconOf={({ id }) => (
            <>
              <span className="rule-number">{chapterNumber(id)}</span>
              <KestaniRuleChapterIcon id={id} />
            </>
          )}
          positionOf={({ id }) => (
            <>
              <Eyebrow>
                Chapter {chapterNumber(id)} of {KESTANI_RULE_CHAPTERS.length}
              </Eyebrow>
              <KestaniRuleChapterIcon id={id} />
            </>
          )}
          bodyOf={({ id }) => <LazyPart code={CHAPTER_CONTENT} props={{ id }} />}
          backText="◀ Chapters"
        />
      </div>
    </KestaniHubFrame>
  )
}
