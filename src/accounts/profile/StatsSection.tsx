/*
 * Combines two sources: `useCareer` supplies the totals, and the local record supplies the saved
 * matches of the default game. `careerTiles` turns both into texts for `StatTiles`. The tier
 * banner and the level card need both an enabled economy and a loaded level; otherwise a
 * placeholder takes the card's place, while the match statistics are shown in either case.
 */
import type { ReactNode } from 'react'
import { Panel } from '../../shell/controls/Panel'
import { useLocalRecord } from '../../shell/storage/localRecord'
import type { LevelProgress } from '../career/levels'
import { MATCH_HISTORY } from '../career/matchHistory'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useCareer } from '../career/useCareer'
import { PlayerTierBanner } from '../tiers/PlayerTierBanner'
import { careerTiles } from './careerTiles'
import { ProfileLevelCard } from './ProfileLevelCard'
import { StatTiles } from './StatTiles'
import './StatsSection.css'

type StatsSectionProps = {
  /** False if the game runs without levels and wallets. */
  economyEnabled: boolean
  /** Null until the level is loaded. */
  progress: LevelProgress | null
  /**
   * Rendered as passed in, and only if the economy is enabled. It doesn't wait for `progress`, so
   * the wallet can appear beside the placeholder.
   */
  wallet: ReactNode
}

/** Tier, level, wallet and match statistics. */
export function StatsSection({ economyEnabled, progress, wallet }: StatsSectionProps) {
  const stats = useCareer()
  const { items } = useLocalRecord(MATCH_HISTORY[DEFAULT_GAME])

  return (
    <>
      {economyEnabled && progress && <PlayerTierBanner level={progress.level} />}
      <div className="stats-panel" data-testid="profile-stats-panel">
        <div className="stats-column">
          {economyEnabled && progress ? (
            <ProfileLevelCard progress={progress} />
          ) : (
            <Panel className="stats-placeholder" data-testid="profile-stats-placeholder">
              <strong>Lv. —</strong>
              {economyEnabled ? 'Your level shows as soon as your wallet does' : 'Play a hand to start your level'}
            </Panel>
          )}
          {economyEnabled && <div data-testid="profile-wallet-slot">{wallet}</div>}
        </div>
        <StatTiles tiles={careerTiles(stats, items)} />
      </div>
    </>
  )
}
