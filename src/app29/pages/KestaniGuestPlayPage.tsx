/*
 * Introduces the game to visitors who have not signed in, by filling the shared guest components
 * with Kestani texts, links and test ids. The module constants are built once at load, and the
 * component passes them into three cards: points, bot tiers and a short tour. The tier rows are
 * derived from the lobby's own chips, so a change there shows up here too. The chips are copied
 * before they are reversed, because reverse() works in place and would otherwise turn the lobby's
 * list around. The rank is then the new position, so the last chip gets rank 1.
 */
import { GuestCard, GuestTour, GuestWelcome, SampleLeaderboard, type TourStep } from '../../accounts/guest/GuestWelcome'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Wordmark } from '../../game29/brand/Kestani29Brand'
import { useKestaniPageTitle } from '../../game29/frame/useKestaniPageTitle'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { PRODUCTS } from '../../shell/product/product'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { KestaniPublisherLine } from '../entry/KestaniPublisherLine'
import { KESTANI_TIER_CHIPS } from '../lobby/kestaniModes'
import './KestaniGuestPlayPage.css'

/**
 * Must stay above the constants that use it: RULES_LINK reads routes while the module loads.
 */
const { routes, testIdPrefix } = PRODUCTS.kestani29

/**
 * These ids are written out in full. The prefix from the context reaches only components that read
 * it themselves.
 */
const TEST_IDS = {
  language: 'kestani29-guest-language-selector',
  brand: 'kestani29-guest-brand',
  signIn: 'kestani29-guest-signin-link',
}

/** Levels of the bots, strongest first. */
const KESTANI_GUEST_TIERS = [...KESTANI_TIER_CHIPS]
  .reverse()
  .map(({ label, hint }, index) => ({ rank: index + 1, name: label, note: hint }))

/**
 * The numbers here restate the rules and have to agree with the engine and the rules page. With 8
 * cards in each of four hands, 32 cards are dealt, which gives the eight tricks of the second
 * step.
 */
const TOUR_STEPS: readonly TourStep[] = [
  {
    badge: <Bn>৮</Bn>,
    text: (
      <>
        Each player receives <strong>8 cards</strong>, dealt in rounds of four. You only see your own hand.
      </>
    ),
  },
  {
    badge: <Bn>২৯</Bn>,
    text: (
      <>
        Bid <strong>16 to 19</strong> with your first four cards, 21 to 28 with all eight. Capture that many points
        across the eight tricks to honour your bid.
      </>
    ),
  },
  {
    badge: 'K',
    text: (
      <>
        The bidder picks a <strong>hidden Kestani</strong> — face-down until somebody who can't follow the led suit
        plays a trump.
      </>
    ),
  },
]

/**
 * Shared by the points card and the tour card, so that both lead to the same page under the same
 * label.
 */
const RULES_LINK = { to: routes.rules, label: 'Read the full rules →' }

/** Introduction to Kestani 29: card values, players at the table, and the rules in three sentences. */
export function KestaniGuestPlayPage() {
  useKestaniPageTitle('Guest Play')
  useMusicTrack('main_theme_loop')
  // The provider has to enclose GuestWelcome, since a context reaches descendants only. The points
  // in the first card add up like this: 3 + 2 + 1 + 1 = 7 per suit, times four suits = 28, plus 1
  // for the last trick = 29.
  return (
    <TestIdPrefixContext value={testIdPrefix}>
      <GuestWelcome
        brand={<Kestani29Wordmark size={34} />}
        copy={{
          signIn: 'Sign in',
          eyebrow: 'Orvelle Games · Bengali Classic',
          title: 'Welcome to the Kestani Court',
          subtitle: (
            <>
              Four players. Two partnerships. One hidden trump card laid face-down by the high bidder. Race to{' '}
              <strong>29</strong> — twenty-eight from card points, one bonus for taking the last trick.
            </>
          ),
          start: 'Play as Guest',
          instant: 'Quick match vs bots',
          disclaimer: 'Pure skill · No real money · No staking · No cash-out',
        }}
        testIds={TEST_IDS}
        nativeTitle={
          <Bn as="div" className="k29-gp-native">
            কেস্তানি ২৯ — খেলার দরবারে স্বাগতম
          </Bn>
        }
        foot={<KestaniPublisherLine />}
      >
        <GuestCard testId="kestani29-guest-hand" pill="A hand of 29" title="Twenty-eight + one" link={RULES_LINK}>
          <p>
            Each hand carries twenty-eight points across the high cards — Jacks worth 3, Nines 2, Aces 1, and Tens 1 —
            plus a single bonus point for the team that captures the very last trick. Twenty-nine in total.
          </p>
          <p>
            <strong>Eight tricks</strong> per hand · <strong>Hidden trump</strong> chosen by the high bidder ·{' '}
            <strong>Race to 29</strong>
          </p>
        </GuestCard>
        <GuestCard
          testId="kestani29-guest-tiers"
          title="Three bot tiers"
          link={{ to: routes.lobby, label: 'Pick your tier →' }}
        >
          <SampleLeaderboard rows={KESTANI_GUEST_TIERS} />
        </GuestCard>
        <GuestCard testId="kestani29-guest-tour" title="Kestani 29 in 30 seconds" link={RULES_LINK}>
          <GuestTour steps={TOUR_STEPS} />
        </GuestCard>
      </GuestWelcome>
    </TestIdPrefixContext>
  )
}
