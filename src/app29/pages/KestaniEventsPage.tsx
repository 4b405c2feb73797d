import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Panel } from '../../shell/controls/Panel'
import { TileGrid } from '../../shell/controls/TileGrid'
import { EVENT_PILLS, KESTANI_UPCOMING_EVENTS } from '../events/upcomingEvents'
import { BackToLobby } from '../frame/BackToLobby'

/** Announces the first cycle of events. */
export const KestaniEventsPage = () => (
  <KestaniHubFrame page="events">
    <div className="k29-flow" data-testid="kestani29-ev-root">
      <Kestani29Coin29 />
      <HeroHead
        title="Events · Opening Soon"
        subtitle={<Bn>কেস্তানি ২৯ · সাপ্তাহিক ও মরশুমি ইভেন্ট</Bn>}
        aside="Weekly partnership cups and seasonal Bengali festival tournaments — cosmetic-only rewards, no entry fee, no real-money play. Kestani 29 events launch with v1.1."
      />
      <Banner>Upcoming Cycle</Banner>
      <TileGrid data-testid="kestani29-ev-grid">
        {KESTANI_UPCOMING_EVENTS.map(({ id, title, titleBn, accent, cadence, body }) => (
          <Panel key={id} data-testid={`kestani29-ev-card-${id}`}>
            <small className="v-note">
              <Chip tone={accent === 'weekly' ? 'good' : 'gold'} data-accent={accent}>
                {EVENT_PILLS[accent]}
              </Chip>{' '}
              {cadence}
            </small>
            <h3 className="v-heading">{title}</h3>
            <Bn as="p">{titleBn}</Bn>
            <p>{body}</p>
            <Eyebrow>Opens v1.1 →</Eyebrow>
          </Panel>
        ))}
      </TileGrid>
      <p className="k29-notice" data-testid="kestani29-ev-notice">
        <b>Kestani 29 weekly + seasonal events — opening soon.</b> The v1.1 live-ops cycle adds the Revoze Cup ladder,
        Pohela Boishakh Royale, and Durga Puja Open. Cosmetic-only rewards.
      </p>
      <BackToLobby code="ev" />
    </div>
  </KestaniHubFrame>
)
