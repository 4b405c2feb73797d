/*
 * Shows a player's Kestani 29 level, with the XP gained toward the next one, above a grid of
 * progress cards. Career stats, coins and ladder rank come from three separate hooks, so one can
 * still be unread while the others already show. Each source is turned into a text first, with a
 * dash for what is unknown, and the cards then look up their text by id. A card without a text
 * shows a dash and, if it has one, its chip.
 */
import { useCareer } from '../../accounts/career/useCareer'
import { usePlayer } from '../../economy/player/usePlayer'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { PageBody } from '../../shell/controls/PageBody'
import { Panel } from '../../shell/controls/Panel'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CosmeticNotice } from '../progress/CosmeticNotice'
import { kestaniProfileLevel, kestaniXp } from '../progress/kestaniProgress'
import { KESTANI_PROGRESSION_CARDS, type KestaniProgressionCardId } from '../progress/progressionCards'
import { useOwnRank } from '../ranked/useOwnRank'
import '../../shell/controls/HubTile.css'
import './KestaniProgressionPage.css'

/** The player's level and experience in Kestani 29, and the planned kinds of progress. */
export function KestaniProgressionPage() {
  const stats = useCareer('kestani29')
  // These numbers are computed even while the stats are unknown, so each text below that shows
  // them tests `stats.isKnown` first. Without that test a player whose stats are unread would see
  // a made-up level.
  const { level, gainedXp, nextCost, percent } = kestaniProfileLevel(stats)
  const { coins } = usePlayer()
  const rank = useOwnRank()
  // A rank that is loading or failed becomes null here, the same as having no rank, because this
  // page has no retry for it.
  const ownRank = rank.kind === 'ready' ? rank.value : null
  const rating = ownRank?.kind === 'placed' ? formatLocalCount(Math.round(ownRank.rating)) : '—'
  const xpLine = stats.isKnown ? `${formatLocalCount(gainedXp)} / ${formatLocalCount(nextCost)}` : '—'
  // A key's presence matters as much as its text: the tiles hide their chip with `id in values`.
  // XP and coins are always present, even as a dash. The rating key is left out only during
  // placement, so that tile falls back to a dash and can show its chip. With an unread rank the
  // key stays, holding a dash, and no chip appears. Spreading `false` adds nothing.
  const values: Partial<Record<KestaniProgressionCardId, string>> = {
    xp: xpLine,
    coins: coins === null ? '—' : formatLocalCount(coins),
    ...(ownRank?.kind !== 'placement' && { rating }),
  }
  return (
    <KestaniHubFrame page="progression">
      <PageBody data-testid="kestani29-progression-root">
        <Panel className="k29-pg-hero" data-testid="kestani29-pg-hero">
          <Kestani29Coin29 />
          <div className="k29-pg-identity">
            <Eyebrow>Player Level</Eyebrow>
            <strong className="v-heading" data-testid="kestani29-pg-level-value">
              {stats.isKnown ? `Level ${level} · ${formatLocalCount(kestaniXp(stats))} XP` : 'Level —'}
            </strong>
            <Bn>কেস্তানি ২৯ · স্তর {stats.isKnown ? toBengaliDigits(level) : '—'}</Bn>
          </div>
          <div className="k29-pg-way" data-testid="kestani29-pg-xp-bar-wrap">
            <span>
              {`${xpLine} XP`} <Bn>পরবর্তী স্তর</Bn>
            </span>
            <ProgressBar value={percent} data-testid="kestani29-pg-xp-bar" />
            <small className="v-note">
              Finish matches to earn XP toward {stats.isKnown ? `Level ${level + 1}` : 'the next level'}.
            </small>
          </div>
        </Panel>
        <Banner data-testid="kestani29-pg-banner">Your Progression</Banner>
        <TileGrid columns={5} className="k29-pg-hub" data-testid="kestani29-pg-hub-grid" role="list">
          {KESTANI_PROGRESSION_CARDS.map(({ id, title, bn, icon, description, chip }) => (
            <Tile key={id} role="listitem" data-testid={`kestani29-progression-card-${id}`} data-card-id={id}>
              <span className="v-hub-sign" aria-hidden="true">
                {icon}
              </span>
              <h3 className="v-hub-title">{title}</h3>
              <Bn>{bn}</Bn>
              <strong className="v-heading">{values[id] ?? '—'}</strong>
              <p className="v-hub-text">{description}</p>
              {chip && !(id in values) && <Chip>{chip}</Chip>}
            </Tile>
          ))}
        </TileGrid>
        <CosmeticNotice testId="kestani29-pg-cosmetic-notice">
          XP, coins, rating, daily bonuses, and missions in Kestani 29 are in-game progression only. They do not change
          card strength, scoring, or bot behaviour. No cash value, no staking, no real money.
        </CosmeticNotice>
      </PageBody>
    </KestaniHubFrame>
  )
}

/**
 * Swaps each digit for the Bengali one at the same index, so 12 becomes ১২. Other characters, such
 * as a minus sign, pass through. The constant may stand below the component because it is first
 * called at render time, after the module has loaded.
 */
const toBengaliDigits = (value: number) => String(value).replace(/\d/g, (digit) => '০১২৩৪৫৬৭৮৯'.charAt(Number(digit)))
