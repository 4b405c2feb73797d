import '../../shell/styles/reading.css'
import type { ReactNode } from 'react'
import { FIRST_PHASE_BIDS } from '../../engine/rules/bids'
import { RULE_CHAPTERS, type RuleChapterId } from './ruleChapters'

type ChapterSectionProps = { chapter: RuleChapterId; id: string; heading: string; children: ReactNode }

export const ChapterSection = ({ chapter, id, heading, children }: ChapterSectionProps) => (
  <section id={id} className="rule-chapter v-reading">
    <h2>
      <span className="rule-number">{RULE_CHAPTERS.findIndex((known) => known.id === chapter) + 1}</span> {heading}
    </h2>
    {children}
  </section>
)

type CalloutProps = { title: string; tone?: 'warning'; children: ReactNode }

export const Callout = ({ title, tone, children }: CalloutProps) => (
  <aside className="rule-callout" data-tone={tone}>
    <strong>{title}</strong>
    <p>{children}</p>
  </aside>
)

/** Bids in order; those of the second phase stand out, and one that is never valid is struck through. */
export const BidLadder = ({ bids, never }: { bids: readonly number[]; never?: number }) => (
  <div className="rule-ladder">
    {bids.map((bid) => (
      <span key={bid} data-high={bid > Math.max(...FIRST_PHASE_BIDS) || undefined}>
        {bid}
      </span>
    ))}
    {never && (
      <s>
        <span data-never="">{never}</span>
      </s>
    )}
  </div>
)
