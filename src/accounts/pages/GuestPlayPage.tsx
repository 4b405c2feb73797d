/*
 * Builds the guest's welcome page from fixed content and two computed parts: the festival to
 * feature and a sample leaderboard. The festival is chosen anew on each render, while the
 * leaderboard is built once and kept in state. Both are passed as children to the shared welcome
 * layout, which also receives the texts and test ids. Some texts are translated, and others are
 * fixed English.
 */
import { useState } from 'react'
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { Chip } from '../../shell/controls/Card'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { useLocale } from '../../shell/strings/useLocale'
import { buildLadderSnapshot } from '../../social/ladder/ladderSnapshot'
import {
  activeFestivalEvents,
  FESTIVAL_EVENTS,
  type FestivalEvent,
  upcomingFestivalEvents,
} from '../../tournaments/festivals/festivalEvents'
import { FESTIVAL_REWARD_TEXT } from '../../tournaments/festivals/festivalTexts'
import { GuestCard, GuestTour, GuestWelcome, SampleLeaderboard, type TourStep } from '../guest/GuestWelcome'

/**
 * 720 hours are 30 days, so a festival that starts later than that is not announced.
 */
const NEXT_EVENT_WINDOW_MS = 720 * 3_600_000

/**
 * A running festival takes precedence over a coming one. In both cases the first entry of the
 * helper's list is used, so that list's order decides between several. Null means that the page
 * shows no festival card.
 */
function featuredEvent(nowIso: string): { pill: string; event: FestivalEvent } | null {
  const [active] = activeFestivalEvents(FESTIVAL_EVENTS, nowIso)
  if (active) return { pill: 'Live now', event: active }
  const [next] = upcomingFestivalEvents(FESTIVAL_EVENTS, nowIso, NEXT_EVENT_WINDOW_MS)
  return next ? { pill: 'Up next', event: next } : null
}

/**
 * The players are invented, but their ranks and tier titles come from the ladder's snapshot
 * builder. Changing a rating here can therefore change the title that is shown.
 */
function hallOfChampionsSample() {
  const players = [
    { playerId: 'p1', displayName: 'Royal Master', rating: 2540 },
    { playerId: 'p2', displayName: 'Trump King', rating: 2480 },
    { playerId: 'p3', displayName: 'Card Sage', rating: 2390 },
    { playerId: 'p4', displayName: 'Closed Trump', rating: 2290 },
    { playerId: 'p5', displayName: 'Bid Defender', rating: 2240 },
  ]
  return buildLadderSnapshot(players, 'global', 'all_time', Date.now())
    .entries.slice(0, 5)
    .map(({ rank, displayName, tier }) => ({ rank, name: displayName, note: tier.title }))
}

const TEST_IDS = {
  language: 'guest-play-language-selector',
  brand: 'guest-play-royal-logo',
  signIn: 'guest-play-signin-link',
}

/**
 * The card values add up to the game's name: 30 + 20 + 11 + 10 + 3 + 2 is 76 for one suit, and
 * four suits make 304. Change a value only together with that total.
 */
const TOUR_STEPS: readonly TourStep[] = [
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

/** The welcome page of 304, with its next festival, a sample leaderboard and the rules in three sentences. */
export function GuestPlayPage() {
  useMusicTrack('main_theme_loop')
  const { t } = useLocale()
  const featuredFestival = featuredEvent(new Date().toISOString())
  // The function itself is passed, not its result, so React calls it for the initial state and
  // later renders reuse the same rows.
  const [champions] = useState(hallOfChampionsSample)

  return (
    <GuestWelcome
      brand={<Velmora304RoyalLogo variant="wordmark" size={32} />}
      copy={{
        signIn: t('guest_signin_link'),
        eyebrow: t('guest_welcome_eyebrow'),
        title: t('guest_welcome_title'),
        subtitle: t('guest_welcome_subtitle'),
        start: t('guest_play_as_guest'),
        instant: t('guest_quick_match_bots'),
        disclaimer: 'No real money · No staking · No cash-out',
      }}
      testIds={TEST_IDS}
    >
      {featuredFestival && <EventCard {...featuredFestival} />}
      <GuestCard
        testId="guest-play-hall"
        title={
          <>
            Hall of Champions <Chip>Sample</Chip>
          </>
        }
        link={{ to: '/leaderboards', label: 'Full leaderboards →' }}
      >
        <SampleLeaderboard rows={champions} />
      </GuestCard>
      <GuestCard
        testId="guest-play-tour"
        title="The 304 in 30 seconds"
        link={{ to: '/rules', label: 'Read the full rules →' }}
      >
        <GuestTour steps={TOUR_STEPS} />
      </GuestCard>
    </GuestWelcome>
  )
}

/**
 * Receives the chosen festival and its label by spreading the result of `featuredEvent`, so the
 * property names here must match that object. The reward text is the same for every festival.
 */
function EventCard({ pill, event }: { pill: string; event: FestivalEvent }) {
  return (
    <GuestCard
      testId="guest-play-event"
      pill={pill}
      title={event.title}
      link={{ to: '/events', label: 'View all events →' }}
    >
      <p>{event.description}</p>
      <p>{FESTIVAL_REWARD_TEXT}</p>
    </GuestCard>
  )
}
