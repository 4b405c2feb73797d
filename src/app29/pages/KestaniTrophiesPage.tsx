/*
 * Shows the trophy cabinet: the achievements that the player has earned, followed by the planned
 * trophies in groups by tier. The planned groups are built once when the module loads, since they
 * are the same for every player. At render time the earned ids are turned into a first group, and
 * planned trophies with the same emblem as an earned achievement are left out, so that one feat
 * does not appear both won and locked.
 */
import { ACHIEVEMENTS, findAchievement } from '../../accounts/career/achievements'
import { TrophyCabinet } from '../../economy/trophies/TrophyCabinet'
import { useTrophies } from '../../economy/trophies/useTrophies'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { HeroHead } from '../../shell/controls/HeroHead'
import { PageBody } from '../../shell/controls/PageBody'
import { ACHIEVEMENT_EMBLEMS, KESTANI_TROPHIES } from '../trophies/kestaniTrophies'
import { TrophyMedal } from '../trophies/TrophyMedal'
import { toKestaniDescription } from '../trophies/toKestaniDescription'

/**
 * The order here is the order of the groups in the cabinet. Each id is matched against the `tier`
 * of the trophies, so a trophy whose tier is missing from this list would not be shown.
 */
const KESTANI_TROPHY_TIERS = [
  {
    id: 'bronze',
    title: 'Bronze',
    bengali: 'ব্রোঞ্জ',
    blurb: 'Onboarding milestones — every Kestani 29 partnership earns these.',
  },
  {
    id: 'silver',
    title: 'Silver',
    bengali: 'রৌপ্য',
    blurb: 'Skill checkpoints — won through tactical bidding + trump calls.',
  },
  { id: 'gold', title: 'Gold', bengali: 'স্বর্ণ', blurb: 'Mastery moments — rare hand-wins and partnership runs.' },
  {
    id: 'royal',
    title: 'Royal',
    bengali: 'রাজকীয়',
    blurb: 'Long-tail legacy — the mark of a seasoned Kestani 29 player.',
  },
] as const

/** The planned trophies. None of them can be won yet. */
const UPCOMING_TROPHIES = KESTANI_TROPHY_TIERS.map(({ id: tier, title, bengali, blurb }) => ({
  id: tier,
  title,
  note: (
    <>
      {blurb} · <Bn>{bengali}</Bn>
    </>
  ),
  trophies: KESTANI_TROPHIES.filter((trophy) => trophy.tier === tier).map(({ id, name, hint, emblem }) => ({
    id,
    emblem,
    name,
    text: hint,
    tier,
    unlocked: false,
    status: 'Locked',
    medallion: <TrophyMedal tier={tier} emblem={emblem} />,
  })),
}))

/**
 * Returns the planned trophies without those that the player already has as an achievement. An achievement and its
 * trophy can have different names, but have the same emblem.
 */
const upcomingTrophies = (earnedIds: readonly string[]) => {
  // Achievement ids and trophy ids are not compared, only emblems. Two planned trophies with the
  // same emblem would therefore both disappear once the matching achievement is earned.
  const emblems = earnedIds.map((id) => ACHIEVEMENT_EMBLEMS[id])
  // Builds new groups and leaves the shared constant untouched, because it is used again for the
  // next render. A group whose trophies are all earned stays in the list with its title and note.
  return UPCOMING_TROPHIES.map((group) => ({
    ...group,
    trophies: group.trophies.filter(({ emblem }) => !emblems.includes(emblem)),
  }))
}

/** The player's achievements in Kestani 29, and the trophies planned for a later season. */
export function KestaniTrophiesPage() {
  const { unlockedIds } = useTrophies('kestani29')
  // Ids that match no known achievement are dropped, so they count neither in the group nor in the
  // totals.
  const earnedAchievements = unlockedIds.map(findAchievement).filter((achievement) => achievement !== null)
  // Has the same shape as the planned groups, so the cabinet can draw both alike. An achievement
  // without an emblem of its own gets the laurel on its medal.
  const earnedGroup = {
    id: 'live',
    title: 'Your Trophies',
    note: `Earned across your Kestani 29 matches · ${earnedAchievements.length} of ${ACHIEVEMENTS.length} active milestones`,
    trophies: earnedAchievements.map(({ id, tier, name, description }) => ({
      id,
      name,
      text: toKestaniDescription(description),
      tier,
      unlocked: true,
      status: 'Unlocked',
      medallion: <TrophyMedal tier={tier} emblem={ACHIEVEMENT_EMBLEMS[id] ?? 'laurel'} />,
      testId: `trophy-live-${id}`,
    })),
  }
  // Two totals are in use. The note of the first group counts against `ACHIEVEMENTS`, which can be
  // won now, while the cabinet's head counts against all of `KESTANI_TROPHIES`. With 3 earned,
  // both start with 3 but end with different lists' lengths. The filter gets the raw
  // `unlockedIds`, as it needs just the ids to find emblems.
  return (
    <KestaniHubFrame page="trophies">
      <PageBody data-testid="kestani29-trophy-cabinet-root">
        <TrophyCabinet
          head={
            <div data-testid="kestani29-trophy-hero">
              <HeroHead
                align="start"
                eyebrow="Meta-progression"
                title="Trophy Cabinet"
                subtitle={<Bn>কেস্তানি ২৯ · ট্রফি কেস</Bn>}
                aside="Every authored Kestani 29 milestone, grouped by tier — Bronze for onboarding, Royal for the long-tail legacy."
              />
              <p>So far {ACHIEVEMENTS.length} trophies can be won, the others in a later season.</p>
            </div>
          }
          earned={earnedAchievements.length}
          total={KESTANI_TROPHIES.length}
          count={{
            text: `${earnedAchievements.length} / ${KESTANI_TROPHIES.length}`,
            unit: 'trophies unlocked',
            testId: 'trophy-stats-count',
          }}
          groups={[earnedGroup, ...upcomingTrophies(unlockedIds)]}
        />
      </PageBody>
    </KestaniHubFrame>
  )
}
