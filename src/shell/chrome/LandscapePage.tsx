/*
 * Lays out one page as a section with a body below an optional heading, which an empty title
 * leaves out.
 */
import type { ReactNode } from 'react'

type LandscapePageProps = { title?: string; testId?: string; children?: ReactNode }

/** One page of `LandscapePages`. */
export function LandscapePage({ title, testId = 'lp-page', children }: LandscapePageProps) {
  return (
    <section className="lp-page" data-testid={testId}>
      {title && <h2 className="v-heading lp-page-title">{title}</h2>}
      <div className="lp-page-body">{children}</div>
    </section>
  )
}
