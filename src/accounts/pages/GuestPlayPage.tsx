import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { LanguageSelector } from '../../shell/strings/LanguageSelector'
import { useLocale } from '../../shell/strings/useLocale'
import { buildLadderSnapshot } from '../../social/ladder/ladderSnapshot'
import {
  activeFestivalEvents,
  FESTIVAL_EVENTS,
  type FestivalEvent,
  upcomingFestivalEvents,
} from '../../tournaments/festivals/festivalEvents'
import './GuestPlayPage.css'
import '../signin/smallLinks.css'

const NEXT_EVENT_WINDOW_MS = 720 * 3_600_000

export function featuredEvent(nowIso: string): { pill: string; event: FestivalEvent } | null {
  const [active] = activeFestivalEvents(FESTIVAL_EVENTS, nowIso)
  if (active) return { pill: 'Live now', event: active }
  const [next] = upcomingFestivalEvents(FESTIVAL_EVENTS, nowIso, NEXT_EVENT_WINDOW_MS)
  return next ? { pill: 'Up next', event: next } : null
}

function hallOfChampionsSample() {
  const players = [
    { playerId: 'p1', displayName: 'Royal Master', rating: 2540 },
    { playerId: 'p2', displayName: 'Trump King', rating: 2480 },
    { playerId: 'p3', displayName: 'Card Sage', rating: 2390 },
    { playerId: 'p4', displayName: 'Closed Trump', rating: 2290 },
    { playerId: 'p5', displayName: 'Bid Defender', rating: 2240 },
  ]
  return buildLadderSnapshot(players, 'global', 'all_time', Date.now()).entries.slice(0, 5)
}

const TOUR: readonly { badge: string; text: ReactNode }[] = [
  {
    badge: 'J',
    text: (
      <>
        Each hand carries <strong>304 card points</strong> — Jacks 30, 9s 20, Aces 11, 10s 10, Kings 3, Queens 2.
      </>
    ),
  },
  {
    badge: '10',
    text: (
      <>
        Each team starts the match with <strong>10 life-points</strong>. Lose all 10 and the match is over.
      </>
    ),
  },
  {
    badge: 'T',
    text: (
      <>
        The bidder picks a <strong>closed trump</strong> — only revealed when first played in a trick.
      </>
    ),
  },
]

/** The welcome for visitors without an account: two ways into play, and a look at what awaits them. */
export function GuestPlayPage() {
  useMusicTrack('main_theme_loop')
  const { t } = useLocale()
  const featured = featuredEvent(new Date().toISOString())
  const [champions] = useState(hallOfChampionsSample)

  return (
    <div className="guest-play" data-testid="guest-play-page">
      <div className="guest-play-scenery" aria-hidden="true">
        <i />
        <i />
        <i />
        <i />
      </div>
      <header className="guest-play-bar">
        <LanguageSelector testId="guest-play-language-selector" />
        <Link to="/" aria-label="Velmora 304" data-testid="guest-play-royal-logo">
          <Velmora304RoyalLogo variant="wordmark" size={32} />
        </Link>
        <ButtonLink to="/signin" size="small" className="guest-play-signin" data-testid="guest-play-signin-link">
          {t('guest_signin_link')}
        </ButtonLink>
      </header>
      <main className="guest-play-content">
        <section className="guest-play-hero">
          <div className="guest-play-eyebrow">{t('guest_welcome_eyebrow')}</div>
          <h1>{t('guest_welcome_title')}</h1>
          <div className="guest-play-filigree" aria-hidden="true" />
          <p>{t('guest_welcome_subtitle')}</p>
          <div className="guest-play-ways">
            <ButtonLink to="/lobby" tone="gold" className="guest-play-start" data-testid="guest-play-start">
              {t('guest_play_as_guest')}
            </ButtonLink>
            <ButtonLink to="/game" tone="green" data-testid="guest-play-instant">
              {t('guest_quick_match_bots')}
            </ButtonLink>
          </div>
        </section>

        <div className="guest-play-cards">
          {featured && <EventCard {...featured} />}
          <section className="guest-play-card" data-testid="guest-play-hall">
            <h2>
              Hall of Champions <Chip>Sample</Chip>
            </h2>
            <ol>
              {champions.map(({ playerId, rank, displayName, tier }) => (
                <li key={playerId}>
                  <b>#{rank}</b>
                  <span>{displayName}</span>
                  <em>{tier.title}</em>
                </li>
              ))}
            </ol>
            <Link to="/leaderboards">Full leaderboards →</Link>
          </section>
          <section className="guest-play-card" data-testid="guest-play-tour">
            <h2>The 304 in 30 seconds</h2>
            <ul>
              {TOUR.map(({ badge, text }) => (
                <li key={badge}>
                  <i>{badge}</i>
                  <span>{text}</span>
                </li>
              ))}
            </ul>
            <Link to="/rules">Read the full rules →</Link>
          </section>
        </div>

        <footer className="guest-play-footer">
          <span>No real money · No staking · No cash-out · 18+ for ranked</span>
          <Link to="/legal/privacy">Privacy</Link>
          <Link to="/legal/terms">Terms</Link>
          <Link to="/legal/no-gambling">No-Gambling Policy</Link>
        </footer>
      </main>
    </div>
  )
}

function EventCard({ pill, event }: { pill: string; event: FestivalEvent }) {
  const { titleFlair } = event.milestoneReward
  return (
    <section className="guest-play-card" data-testid="guest-play-event">
      <div className="guest-play-pill">{pill}</div>
      <h2>{event.title}</h2>
      <p>{event.description}</p>
      <p>
        <strong>Participation reward:</strong> {(event.participationReward.coins || 0).toLocaleString()} Velmora Coins
        {titleFlair && (
          <>
            {' · '}
            <strong>Milestone:</strong> {titleFlair}
          </>
        )}
      </p>
      <Link to="/events">View all events →</Link>
    </section>
  )
}
