import type { ReactNode } from 'react'
import { Chip } from '../../shell/controls/Card'
import type { NewsPost } from './newsPosts'
import './NewsCard.css'

type NewsMetaProps = {
  pill: ReactNode
  accent?: NewsPost['accent'] | 'gold' /** When it came, and from whom. */
  children: ReactNode
}

/** Category, date and other details above the title of a news post. */
export const NewsMeta = ({ pill, accent = 'gold', children }: NewsMetaProps) => (
  <div className="news-meta">
    <Chip className="news-pill" data-accent={accent}>
      {pill}
    </Chip>
    {children}
  </div>
)
