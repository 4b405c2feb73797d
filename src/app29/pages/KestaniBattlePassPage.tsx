import { useCareer } from '../../accounts/career/useCareer'
import { PassSummary } from '../../economy/seasonPass/PassSummary'
import { PassTile, PassTrack } from '../../economy/seasonPass/PassTrack'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { HeroHead } from '../../shell/controls/HeroHead'
import { PageBody } from '../../shell/controls/PageBody'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CosmeticNotice } from '../progress/CosmeticNotice'
import { kestaniXp, stepProgressOf } from '../progress/kestaniProgress'
import {
  KESTANI_PASS_FREE_REWARDS,
  KESTANI_PASS_PREMIUM_REWARDS,
  KESTANI_PASS_TIER_COUNT,
} from '../seasonPass/passRewards'
import { SYMBOLS } from '../trophies/symbols'
import './KestaniBattlePassPage.css'

const REWARD_TRACKS = [
  { track: 'free', title: 'Free Track', chip: 'Locked', rewards: KESTANI_PASS_FREE_REWARDS },
  { track: 'premium', title: 'Premium Track', chip: 'Premium', rewards: KESTANI_PASS_PREMIUM_REWARDS },
] as const

/** The player's season progress in Kestani 29, and the planned rewards. */
export function KestaniBattlePassPage() {
  const stats = useCareer('kestani29')
  const { steps, gainedXp, nextCost } = stepProgressOf(kestaniXp(stats), KESTANI_PASS_TIER_COUNT)
  const isComplete = steps === KESTANI_PASS_TIER_COUNT
  const progressText = stats.isKnown
    ? `${formatLocalCount(gainedXp)} / ${formatLocalCount(nextCost)} XP to tier ${steps + 1}`
    : 'Your tier shows as soon as your account answers.'
  return (
    <KestaniHubFrame page="battlePass">
      <PageBody className="k29-bp-page" data-testid="kestani29-battle-pass-root">
        <section className="k29-bp-hero" data-testid="kestani29-bp-hero">
          <HeroHead
            align="start"
            eyebrow="Discovery · Season Pass"
            title="Kestani 29 Season 1"
            subtitle={<Bn>কেস্তানি ২৯ · মৌসুম ১</Bn>}
            aside="Every match of Kestani 29 earns XP. What the tiers give opens with Season 1."
          />
          <PassSummary
            testId="kestani29-bp-current-tier"
            tier={stats.isKnown ? steps : null}
            tierCount={KESTANI_PASS_TIER_COUNT}
            text={isComplete ? 'All tiers reached.' : progressText}
            value={isComplete ? 1 : gainedXp}
            max={isComplete ? 1 : nextCost}
          >
            <Button disabled aria-disabled data-testid="kestani29-bp-premium-cta">
              Premium launches with Season 1
            </Button>
          </PassSummary>
        </section>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the tiers */}
        <div className="pass-tiers v-card" tabIndex={0}>
          {REWARD_TRACKS.map(({ track, title, chip, rewards }) => (
            <div key={track} data-testid={`kestani29-bp-section-${track}`}>
              <PassTrack track={track} title={title}>
                {rewards.map(({ kind, label, symbol }, index) => (
                  <PassTile
                    key={index}
                    tier={index + 1}
                    track={track}
                    picture={<svg viewBox="0 0 24 24">{SYMBOLS[symbol]}</svg>}
                    kind={kind}
                    content={label}
                    isReached={index < steps}
                  >
                    <Chip tone={track === 'premium' ? 'gold' : undefined}>{chip}</Chip>
                  </PassTile>
                ))}
              </PassTrack>
            </div>
          ))}
        </div>
        <CosmeticNotice testId="kestani29-bp-cosmetic-notice">
          In-game items affect appearance only — card backs, table styles, profile frames, titles, and player identity.
          They do not change card strength, scoring, or bot behaviour. No cash value. The Premium-track cost will be
          published and never randomised.
        </CosmeticNotice>
      </PageBody>
    </KestaniHubFrame>
  )
}
