/*
 * Supplies the text blocks from which the rule chapters are built: a numbered section, a
 * highlighted note and a row of bids.
 */
import '../../shell/styles/reading.css'
import type { ReactNode } from 'react'
import './RuleParts.css'

type ChapterSectionProps = { number: number; id?: string; heading: string; children: ReactNode }

export const ChapterSection = ({ number, id, heading, children }: ChapterSectionProps) => (
  <section id={id} className="rule-chapter v-reading">
    <h2 className="v-heading">
      <span className="rule-number">{number}</span> {heading}
    </h2>
    {children}
  </section>
)

/**
 * The children end up inside a paragraph, so only inline content fits; a list or another paragraph
 * would be invalid HTML.
 */
type CalloutProps = { title: string; tone?: 'warning'; children: ReactNode }

export const Callout = ({ title, tone, children }: CalloutProps) => (
  <aside className="rule-callout" data-tone={tone}>
    <strong>{title}</strong>
    <p>{children}</p>
  </aside>
)

type BidLadderProps = {
  bids: readonly number[]
  /** This bid and all higher bids are highlighted. */
  highlightFrom: number
  /** A number that is struck through, because it is not a valid bid. */
  struckOutBid?: number
}

/**
 * With `highlightFrom` 120, the bid 100 stays plain and 120 gets `data-high`; undefined removes
 * the attribute altogether. The struck-out number comes last, whatever its value.
 */
export const BidLadder = ({ bids, highlightFrom, struckOutBid }: BidLadderProps) => (
  <div className="rule-ladder">
    {bids.map((bid) => (
      <span key={bid} data-high={bid >= highlightFrom || undefined}>
        {bid}
      </span>
    ))}
    {struckOutBid && (
      <s>
        <span data-never="">{struckOutBid}</span>
      </s>
    )}
  </div>
)
