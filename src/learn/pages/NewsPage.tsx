import '../../shell/styles/reading.css'
import { Link } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { NewsCard } from '../news/NewsCard'
import { NewsPostMeta } from '../news/NewsPostMeta'
import { listNewsPosts } from '../news/newsPosts'
import '../news/news.css'

export function NewsPage() {
  const posts = listNewsPosts(20)
  const { name, routes } = currentProduct()
  return (
    <main className="news-shell" data-testid="news-page">
      <div className="news-column v-reading">
        <Link to={routes.home} className="reading-back" data-testid="news-back-home">
          ← Back to home
        </Link>
        <p className="reading-eyebrow">{name} · News &amp; patch notes</p>
        <h1>What's new</h1>
        <p className="news-lead">Launch posts, patch notes, tournament wrap-ups. Newest first.</p>
        {posts.length === 0 && <p>No posts yet — check back soon.</p>}
        {posts.map((post) => (
          <NewsCard
            key={post.slug}
            testId={`news-card-${post.slug}`}
            meta={<NewsPostMeta post={post} />}
            title={
              <Link to={`${routes.news}/${post.slug}`} data-testid={`news-link-${post.slug}`}>
                {post.title}
              </Link>
            }
          >
            <p>{post.summary}</p>
          </NewsCard>
        ))}
      </div>
    </main>
  )
}
