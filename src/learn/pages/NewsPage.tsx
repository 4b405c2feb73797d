import '../../shell/styles/reading.css'
import { Link } from 'react-router'
import { NewsMeta } from '../news/NewsMeta'
import { listNewsPosts } from '../news/newsPosts'
import '../../shell/controls/controls.css'
import '../news/news.css'

export function NewsPage() {
  const posts = listNewsPosts(20)
  return (
    <main className="news-shell" data-testid="news-page">
      <div className="news-column v-reading">
        <Link to="/" className="reading-back" data-testid="news-back-home">
          ← Back to home
        </Link>
        <p className="reading-eyebrow">Velmora 304 · News &amp; patch notes</p>
        <h1>What's new</h1>
        <p className="news-lead">Launch posts, patch notes, tournament wrap-ups. Newest first.</p>
        {posts.length === 0 && <p>No posts yet — check back soon.</p>}
        {posts.map((post) => (
          <article key={post.slug} className="v-card news-card" data-testid={`news-card-${post.slug}`}>
            <NewsMeta post={post} />
            <h2>
              <Link to={`/news/${post.slug}`} data-testid={`news-link-${post.slug}`}>
                {post.title}
              </Link>
            </h2>
            <p>{post.summary}</p>
          </article>
        ))}
      </div>
    </main>
  )
}
