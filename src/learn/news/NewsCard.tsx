import type { ReactNode } from 'react'
import '../../shell/controls/controls.css'
import './NewsCard.css'

type NewsCardProps = {
  testId: string
  /** A `NewsMeta`. */
  meta: ReactNode
  /** A link in it makes the whole card lead there. */
  title: ReactNode
  children: ReactNode
}

export const NewsCard = ({ testId, meta, title, children }: NewsCardProps) => (
  <article className="v-card news-card" data-testid={testId}>
    {meta}
    <h2>{title}</h2>
    {children}
  </article>
)
