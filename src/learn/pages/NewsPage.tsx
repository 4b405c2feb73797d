import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { NewsCard } from '../news/NewsCard'
import { NewsPostMeta } from '../news/NewsPostMeta'
import { listNewsPosts } from '../news/newsPosts'
import '../news/news.css'

export function NewsPage() {
  const posts = listNewsPosts(20)
  const { name, routes } = currentProduct()
  return (
    <PremiumPageShell
      title="What's new"
      subtitle={`${name} · News & patch notes`}
      backTo={routes.home}
      backLabel="Back to home"
      backTestId="news-back-home"
      testId="news-page"
    >
      <div className="news-column">
        <p className="news-lead">Launch posts, patch notes, tournament wrap-ups. Newest first.</p>
        {posts.length === 0 && <p>No posts yet — check back soon.</p>}
        {posts.map((post) => (
          <NewsCard
            key={post.slug}
            testId={`news-card-${post.slug}`}
            picture={post.picture}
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
    </PremiumPageShell>
  )
}
