import '../../shell/styles/reading.css'
import { useParams } from 'react-router'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { EmptyState } from '../../shell/controls/states'
import { useDocumentTitle } from '../../shell/hooks/useDocumentTitle'
import { currentProduct } from '../../shell/product/product'
import { NewsPostBody } from '../news/NewsPostBody'
import { NewsPostMeta } from '../news/NewsPostMeta'
import { getNewsPost } from '../news/newsPosts'
import '../news/news.css'

export function NewsPostPage() {
  const { slug } = useParams()
  const post = getNewsPost(slug)
  const { name, routes } = currentProduct()
  useDocumentTitle(post && `${post.title} — ${name}`)
  const { news: newsPath } = routes
  if (!post) return <PostNotFound slug={slug ?? '?'} newsPath={newsPath} />
  return (
    <PremiumPageShell
      title="News"
      backTo={newsPath}
      backLabel="All posts"
      backTestId="news-back-index"
      testId={`news-post-${post.slug}`}
    >
      <article className="news-column">
        <Panel className="news-post v-reading">
          {post.picture && <img src={post.picture} alt="" className="news-picture" />}
          <NewsPostMeta post={post} />
          <h2 className="v-heading" data-testid="news-post-title">
            {post.title}
          </h2>
          <p className="news-lead" data-testid="news-post-summary">
            {post.summary}
          </p>
          <NewsPostBody body={post.body} />
          <hr />
          <ButtonLink size="small" to={newsPath} data-testid="news-post-back-bottom">
            ← All posts
          </ButtonLink>
        </Panel>
      </article>
    </PremiumPageShell>
  )
}

const PostNotFound = ({ slug, newsPath: news }: { slug: string; newsPath: string }) => (
  <PremiumPageShell title="News" subtitle="404" backTo={news} backLabel="Back to news" testId="news-post-not-found">
    <div className="news-column">
      <Panel>
        <EmptyState title="Post not found" action={<ButtonLink to={news}>Browse all posts →</ButtonLink>}>
          The post <code>{slug}</code> doesn't exist (yet).
        </EmptyState>
      </Panel>
    </div>
  </PremiumPageShell>
)
