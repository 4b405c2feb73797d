import type { ReactNode } from 'react'
import '../../shell/controls/controls.css'
import './NewsCard.css'

type NewsCardProps = {
  testId: string
  picture?: string
  /** Details above the title, usually a `NewsMeta`. */
  meta: ReactNode
  /** Title of the news item. If it is a link, a click anywhere on the item opens it. */
  title: ReactNode
  children: ReactNode
}

export const NewsCard = ({ testId, picture, meta, title, children }: NewsCardProps) => (
  <article className="v-card news-card" data-testid={testId}>
    {picture && <img src={picture} alt="" className="news-picture" />}
    {meta}
    <h2 className="v-heading">{title}</h2>
    {children}
  </article>
)
