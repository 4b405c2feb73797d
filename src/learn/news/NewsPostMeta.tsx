/*
 * Fills the meta row from a post, keeping the raw ISO date for machines and leaving out a missing
 * author.
 */
import { NewsMeta } from './NewsMeta'
import { capitalizeCategory, formatNewsDate, type NewsPost } from './newsPosts'

export const NewsPostMeta = ({ post }: { post: NewsPost }) => (
  <NewsMeta pill={capitalizeCategory(post.category)} accent={post.accent}>
    <time dateTime={post.publishedAtIso}>{formatNewsDate(post.publishedAtIso)}</time>
    {post.author && <span>· {post.author}</span>}
  </NewsMeta>
)
