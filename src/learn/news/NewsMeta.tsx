import { capitalizeCategory, formatNewsDate, type NewsPost } from './newsPosts'

export const NewsMeta = ({ post }: { post: NewsPost }) => (
  <div className="news-meta">
    <span className="news-pill" data-accent={post.accent ?? 'gold'}>
      {capitalizeCategory(post.category)}
    </span>
    <time dateTime={post.publishedAtIso}>{formatNewsDate(post.publishedAtIso)}</time>
    {post.author && <span>· {post.author}</span>}
  </div>
)
