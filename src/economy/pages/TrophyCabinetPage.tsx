/*
 * Combines the achievement catalogue with the player's unlocked ids and times, and passes the
 * result to the cabinet as groups by tier. The catalogue drives everything: ids and times are only
 * looked up for its entries, so locked achievements appear too and stored ids without an entry are
 * ignored. The totals are computed separately from the groups, over the whole catalogue.
 */
import { ACHIEVEMENTS, type AchievementTier } from '../../accounts/career/achievements'
import { useCareer } from '../../accounts/career/useCareer'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { PageBody } from '../../shell/controls/PageBody'
import { currentProduct } from '../../shell/product/product'
import { fullDay } from '../../shell/texts/dayTexts'
import { TrophyCabinet } from '../trophies/TrophyCabinet'
import { useTrophies } from '../trophies/useTrophies'
import './TrophyCabinetPage.css'

/**
 * The order here is the order of the groups on the page. An achievement whose tier has no entry
 * would still count in the totals but appear in no group, so a new tier needs a line here.
 */
const TIERS: readonly { id: AchievementTier; title: string; note: string }[] = [
  { id: 'bronze', title: 'Bronze', note: 'Onboarding milestones — every player earns these.' },
  { id: 'silver', title: 'Silver', note: 'Skill checkpoints — earned through tactical play.' },
  { id: 'gold', title: 'Gold', note: 'Mastery moments — rare and memorable.' },
  { id: 'royal', title: 'Royal', note: 'Long-tail legacy — a sign of true dedication.' },
]

/** Formats the date of an achievement, or returns an empty string if it is unknown. */
function formatTrophyDate(iso: string | undefined): string {
  // A missing time becomes an empty string, which gives an invalid date just as unreadable text
  // does. Both end in the check below, before `fullDay` is called.
  const date = new Date(iso ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return fullDay(date)
}

/** Page with all achievements, including those that the player has not earned yet. */
export function TrophyCabinetPage() {
  // If the account also has matches from other devices, the introduction says that the page shows only the milestones
  // reached on this device.
  const { includesOtherDevices } = useCareer()
  const { id: gameId, routes } = currentProduct()
  const { unlockedIds, times, unlockCount } = useTrophies(gameId)
  const total = ACHIEVEMENTS.length
  // Counts catalogue entries and not stored ids, so the result cannot exceed `total`. With one
  // known and one unknown id stored, it is 1, where the length of `unlockedIds` would give 2.
  const earnedCount = ACHIEVEMENTS.filter(({ id }) => unlockedIds.includes(id)).length
  const groups = TIERS.map((tier) => ({
    ...tier,
    trophies: ACHIEVEMENTS.filter((achievement) => achievement.tier === tier.id).map(
      ({ id, name, description, tier, glyph }) => {
        const unlocked = unlockedIds.includes(id)
        // In `status`, the empty string for an unknown date is falsy, so `||` replaces it with
        // "earlier".
        return {
          id,
          name,
          text: description,
          tier,
          unlocked,
          status: unlocked ? `Unlocked ${formatTrophyDate(times[id]) || 'earlier'}` : 'Locked',
          medallion: <AchievementMedallion id={`cabinet-${id}`} tier={tier} glyph={glyph} locked={!unlocked} />,
        }
      },
    ),
  }))

  return (
    <div className="trophy-page" data-testid="trophy-cabinet-page" data-tick={unlockCount}>
      <PremiumPageShell
        title="Trophy Cabinet"
        subtitle="Meta-progression"
        backTo={routes.lobby}
        backLabel="Back to lobby"
        backTestId="trophy-cabinet-back"
        noScroll
      >
        <PageBody>
          <TrophyCabinet
            head={
              <p>
                Every authored achievement, every milestone you've reached{includesOtherDevices && ' on this device'}.
                New unlocks appear here the moment you earn them in play.
              </p>
            }
            earned={earnedCount}
            total={total}
            count={{ text: `${earnedCount} · ${total}`, unit: 'unlocked', testId: 'trophy-cabinet-count' }}
            groups={groups}
          />
        </PageBody>
      </PremiumPageShell>
    </div>
  )
}
