/*
 * Shows a dialog with a player's rank, rating and career figures, and the latest achievement if
 * there is one. The card combines two separate tiers: the one from the player's level sets the
 * colours, glyph and name, and the ladder's `tierTitle` is only added as text after it. The parent
 * decides whether the card is open; the close button and the dialog's dismissal both call
 * `onClose`.
 */
import { tierForLevel } from '../../accounts/career/playerTiers'
import { tierColours } from '../../accounts/tiers/tierColours'
import { Chip } from '../../shell/controls/Card'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Portrait } from '../../shell/controls/Portrait'
import { StatList } from '../../shell/controls/StatList'
import { shortDay } from '../../shell/texts/dayTexts'
import { nameInitial } from '../../shell/texts/nameInitial'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import type { PodiumEntry } from './LeaderboardPodium'
import './PlayerShowcaseCard.css'

/**
 * The added fields are optional, so a plain `PodiumEntry` from a ladder row can be shown as it is.
 * Matches and win rate then appear as dashes.
 */
export type ShowcaseEntry = PodiumEntry & {
  level?: number
  matchesPlayed?: number
  /**
   * Already a percentage: 55 is shown as "55%". A value of 0 is shown as "0%", since only
   * `undefined` gives a dash.
   */
  winRatePct?: number
  recentAchievement?: { name: string; glyph: string; unlockedAt?: string }
}

interface PlayerShowcaseCardProps {
  open: boolean
  entry: ShowcaseEntry | null
  onClose: () => void
}

/**
 * `OpenCard` is mounted only while there is an entry to show, so it needs no null checks of its
 * own.
 */
export const PlayerShowcaseCard = ({ open, entry, onClose }: PlayerShowcaseCardProps) =>
  open && entry ? <OpenCard entry={entry} onClose={onClose} /> : null

function OpenCard({ entry, onClose }: { entry: ShowcaseEntry; onClose: () => void }) {
  const { playerId, displayName, rank, rating, tierTitle, matchesPlayed, winRatePct, recentAchievement } = entry
  // An entry without a level counts as level 1, both in the list of figures and in the choice of
  // tier and colours.
  const level = entry.level ?? 1
  const tier = tierForLevel(level)

  return (
    <Dialog
      className="showcase"
      label={`Player profile · ${displayName}`}
      testId="player-showcase-card"
      data={{ 'data-player-id': playerId }}
      onDismiss={onClose}
      ignoresEscape
    >
      <article className="v-sheet showcase-panel" style={tierColours(tier)}>
        <CloseButton aria-label="Close player card" onClick={onClose} data-testid="player-showcase-close" />
        <Chip className="showcase-rank">#{rank}</Chip>
        <Portrait photo={null} letter={nameInitial(displayName)} className="showcase-medallion" aria-hidden="true" />
        <h2 className="v-line" title={displayName} data-testid="player-showcase-name" translate="no">
          {displayName}
        </h2>
        <p className="showcase-tier">
          {tier.glyph} {tier.name}
          {tierTitle && ` · ${tierTitle}`}
        </p>
        <StatList
          stats={[
            { label: 'Rating', value: rating },
            { label: 'Matches', value: matchesPlayed === undefined ? '—' : formatLocalCount(matchesPlayed) },
            { label: 'Win rate', value: winRatePct === undefined ? '—' : `${winRatePct}%` },
            { label: 'Level', value: level },
          ]}
        />
        {recentAchievement && <RecentUnlock achievement={recentAchievement} />}
      </article>
    </Dialog>
  )
}

function RecentUnlock({ achievement }: { achievement: NonNullable<ShowcaseEntry['recentAchievement']> }) {
  // A date that cannot be parsed gives an invalid `Date`, whose time is NaN. The check below then
  // leaves out the day but keeps the achievement, and `shortDay` receives valid dates only.
  const day = new Date(achievement.unlockedAt ?? '')
  return (
    <section className="v-row showcase-unlock" data-testid="player-showcase-achievement">
      <span>Recent unlock</span>
      <strong>
        {achievement.glyph} {achievement.name}
      </strong>
      {!Number.isNaN(day.getTime()) && <time dateTime={achievement.unlockedAt}>{shortDay(day)}</time>}
    </section>
  )
}
