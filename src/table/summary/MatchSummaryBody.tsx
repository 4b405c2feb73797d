/*
 * Arranges the score, MVP and hands sections in two ways: below each other in one column, or as
 * the pages of a pager. Both layouts take the same content and the same two slots, so a change to
 * a section shows in both. The caller chooses the layout by choosing the component.
 */
import type { ReactNode } from 'react'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { useTestId } from '../../shell/product/testIds'
import { HandsList } from './HandsList'
import { MvpSection } from './MvpSection'
import { ScoreSection } from './ScoreSection'
import type { SummaryContent } from './summaryContent'
import './MatchSummaryBody.css'

interface MatchSummaryBodyProps {
  content: SummaryContent
  /** Shown below the score. */
  afterScore?: ReactNode
  /** Shown below the hands, as the last section. */
  closing?: ReactNode
}

/**
 * Shared by both layouts, to keep `closing` below the hands in each of them.
 */
const HandsSection = ({ content, closing }: MatchSummaryBodyProps) => (
  <div className="ms-section ms-last">
    <h2 className="ms-banner">Hand by Hand</h2>
    <HandsList {...content} />
    <div className="ms-closing">{closing}</div>
  </div>
)

/** The summary of a match, with one section below the other. */
export function MatchSummaryBody({ content, afterScore, closing }: MatchSummaryBodyProps) {
  // The MVP section needs no check here, since it renders nothing by itself if the content has no
  // MVP.
  const id = useTestId()
  return (
    <div className="ms-body ms-body--column" data-testid={id('match-summary-main')}>
      <ScoreSection content={content}>{afterScore}</ScoreSection>
      <MvpSection {...content} />
      <HandsSection content={content} closing={closing} />
    </div>
  )
}

/** The summary of a match with its sections side by side. Each of them fills the screen. */
export function MatchSummaryPages({
  content,
  afterScore,
  closing,
  onPageChange,
}: MatchSummaryBodyProps & { onPageChange: (page: number) => void }) {
  // Here the MVP is checked before its page is created, because the empty section would otherwise
  // leave a blank page. The hands are thus the third page with an MVP and the second without one,
  // which matters to whoever interprets the number in `onPageChange`.
  return (
    <div className="ms-body">
      <LandscapePages totalLabel="Match Summary" onPageChange={onPageChange} testId="match-summary-pager">
        <LandscapePage testId="match-summary-page-score">
          <ScoreSection content={content}>{afterScore}</ScoreSection>
        </LandscapePage>
        {content.mvp && (
          <LandscapePage testId="match-summary-page-mvp">
            <MvpSection {...content} />
          </LandscapePage>
        )}
        <LandscapePage testId="match-summary-page-hands">
          <HandsSection content={content} closing={closing} />
        </LandscapePage>
      </LandscapePages>
    </div>
  )
}
