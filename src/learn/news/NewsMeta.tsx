import type { ReactNode } from 'react'
import { Chip } from '../../shell/controls/Card'
import type { NewsPost } from './newsPosts'
import './NewsCard.css'

type NewsMetaProps = {
  pill: ReactNode
  accent?: NewsPost['accent'] | 'gold' /** When it came, and from whom. */
  children: ReactNode
}

/** What stands above the title of a piece of news. */
export const NewsMeta = ({ pill, accent = 'gold', children }: NewsMetaProps) => (
  <div className="news-meta">
    <Chip className="news-pill" data-accent={accent}>
      {pill}
    </Chip>
    {children}
  </div>
)
