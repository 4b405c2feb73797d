import { Banner } from '../../shell/controls/Banner'
import { Card } from '../../shell/controls/Card'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { formatCount } from '../../shell/texts/numberTexts'
import { DAILY_MISSIONS, type DailyMission, type DailyMissionId } from '../catalogues/dailyMissions'
import { DealButton } from '../player/DealButton'
import { isDailyMissionComplete } from '../progression/missionProgress'
import type { ProgressionState } from '../progression/progressionState'
import { GuestNote } from './GuestNote'
import '../../shell/controls/HubTile.css'
import './DailyMissionsPanel.css'

const MISSION_ICONS: Readonly<Record<DailyMissionId, string>> = {
  complete_one_match: '♛',
  win_one_match: '⚔',
  play_three_hands: '✦',
}

const COUNTED_HERE = 'Each device counts the matches that you play on it.'

const BUTTONS = { claimed: 'Claimed', ready: 'Claim', progress: 'Locked' } as const

type MissionsProps = {
  state: ProgressionState
  todayIso: string
  onClaim: (id: DailyMissionId) => void | Promise<void>
}

/** Today's missions and their rewards. */
export const DailyMissionsPanel = ({ isGuest, ...missions }: MissionsProps & { isGuest: boolean }) => (
  <section className="progression-panel" data-testid="progression-missions-card">
    <Banner level={3} data-testid="pg-card-banner-daily-missions">
      Daily missions
    </Banner>
    <ul className="mission-list">
      {DAILY_MISSIONS.map((mission) => (
        <MissionRow key={mission.id} mission={mission} {...missions} />
      ))}
    </ul>
    {isGuest ? (
      <GuestNote testId="progression-missions-sign-in">Your matches count here once you have signed in.</GuestNote>
    ) : (
      <p className="v-note">{COUNTED_HERE}</p>
    )}
  </section>
)

function MissionRow({ mission, state, todayIso, onClaim }: MissionsProps & { mission: DailyMission }) {
  const { id, title, target, counter, reward } = mission
  const { dailyMissionProgress, claimedDailyMissions } = state
  const isToday = dailyMissionProgress.dateIso === todayIso
  const isReady = isDailyMissionComplete(state, id, todayIso)
  const standing = isToday && claimedDailyMissions.includes(id) ? 'claimed' : isReady ? 'ready' : 'progress'
  const counted = isToday ? Math.min(dailyMissionProgress[counter], target) : 0
  // A mission claimed on another device counts as complete, although this device's counter is lower.
  const done = standing === 'claimed' ? target : counted
  const coins = formatCount(reward.coins)
  const xp = formatCount(reward.xp)
  return (
    <Card as="li" className="mission" data-testid={`progression-mission-${id}`} data-state={standing}>
      <span className="v-hub-sign mission-sign" aria-hidden="true">
        {MISSION_ICONS[id]}
      </span>
      <strong className="v-heading v-line" title={title}>
        {title}
      </strong>
      <span className="mission-rewards">
        <span title={`${coins} Velmora Coins`} data-testid={`progression-mission-reward-coins-${id}`}>
          🪙 {coins}
        </span>
        <span title={`${xp} XP`} data-testid={`progression-mission-reward-xp-${id}`}>
          ✺ {xp}
        </span>
      </span>
      <span className="v-note mission-progress">
        <ProgressBar
          className="mission-bar"
          label={`${title} progress: ${done} of ${target}`}
          value={done}
          max={target}
          fillTestId={`progression-mission-bar-${id}`}
        />
        <span data-testid={`progression-mission-progress-${id}`}>
          {done} / {target}
        </span>
      </span>
      <DealButton
        size="small"
        tone={standing === 'ready' ? 'gold' : 'quiet'}
        disabled={standing !== 'ready'}
        className={standing === 'ready' ? 'v-awaits' : undefined}
        aria-label={`${BUTTONS[standing]}: ${title}`}
        data-testid={`progression-mission-claim-${id}`}
        onClick={() => onClaim(id)}
      >
        {BUTTONS[standing]}
      </DealButton>
    </Card>
  )
}
