import '../../shell/styles/reading.css'
import { Link, useParams } from 'react-router'
import { NewsPostBody } from '../news/NewsPostBody'
import { NewsPostMeta } from '../news/NewsPostMeta'
import { getNewsPost } from '../news/newsPosts'
import '../news/news.css'

export function NewsPostPage() {
  const { slug } = useParams()
  const post = getNewsPost(slug)
  if (!post) return <PostNotFound slug={slug ?? '?'} />
  return (
    <main className="news-shell" data-testid={`news-post-${post.slug}`}>
      <article className="news-column v-reading">
        <Link to="/news" className="reading-back" data-testid="news-back-index">
          ← All posts
        </Link>
        <NewsPostMeta post={post} />
        <h1 data-testid="news-post-title">{post.title}</h1>
        <p className="news-lead" data-testid="news-post-summary">
          {post.summary}
        </p>
        <NewsPostBody body={post.body} />
        <hr />
        <Link to="/news" className="reading-back" data-testid="news-post-back-bottom">
          ← All posts
        </Link>
      </article>
    </main>
  )
}

const PostNotFound = ({ slug }: { slug: string }) => (
  <main className="news-shell" data-testid="news-post-not-found">
    <div className="news-column v-reading">
      <Link to="/news" className="reading-back">
        ← Back to news
      </Link>
      <p className="reading-eyebrow">404</p>
      <h1>Post not found</h1>
      <p>
        The post <code>{slug}</code> doesn't exist (yet). <Link to="/news">Browse all posts →</Link>
      </p>
    </div>
  </main>
)
