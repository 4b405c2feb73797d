import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { NewsCard } from '../../learn/news/NewsCard'
import { NewsMeta } from '../../learn/news/NewsMeta'
import { PATCH_NOTES } from '../../lobby/patchNotes/patchNotes'
import { Banner } from '../../shell/controls/Banner'
import { HeroHead } from '../../shell/controls/HeroHead'
import { BackToLobby } from '../frame/BackToLobby'
import { Heritage } from '../news/Heritage'
import './KestaniNewsPage.css'

/** History of the game, and the latest releases, which both products share. */
export const KestaniNewsPage = () => (
  <KestaniHubFrame page="news">
    <div className="k29-flow k29-np-page" data-testid="kestani29-np-root">
      <HeroHead
        eyebrow="Kestani 29 · Dev notes"
        title="What's new"
        subtitle={<Bn>কেস্তানি ২৯ · নতুন খবর</Bn>}
        aside="Launch notes, patch summaries, live-ops cycle wrap-ups. Newest first. Both Orvelle Games tables share these release notes."
      />
      <Banner>Heritage</Banner>
      <Heritage />
      <Banner>Latest</Banner>
      {PATCH_NOTES.length === 0 && (
        <p data-testid="kestani29-np-empty">
          <b>First Kestani 29 dev note coming soon.</b> Check back once v1.0 ships — launch notes, patch summaries, and
          tournament wrap-ups will land here, newest first.
        </p>
      )}
      {PATCH_NOTES.map(({ id, version, releasedAt, title, highlights }) => (
        <NewsCard
          key={id}
          testId={`kestani29-np-patch-${id}`}
          meta={
            <NewsMeta pill={`v${version}`} accent="emerald">
              {releasedAt}
            </NewsMeta>
          }
          title={title}
        >
          <ul className="k29-np-highlights">
            {highlights.map((highlight) => (
              <li key={highlight.id}>
                <AchievementMedallion id={`note-${highlight.id}`} tier={highlight.tier} glyph={highlight.glyph} />
                <div>
                  <strong className="v-heading">{highlight.headline}</strong>
                  <p className="v-note">{highlight.body}</p>
                </div>
              </li>
            ))}
          </ul>
        </NewsCard>
      ))}
      <BackToLobby code="np" />
    </div>
  </KestaniHubFrame>
)
