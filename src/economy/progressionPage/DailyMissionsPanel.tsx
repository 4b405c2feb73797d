/*
 * Renders the daily missions as a list of cards, each with its reward, a progress bar and a claim
 * button. The panel passes the same record, date and callback to every row, and a row derives its
 * status from them on each render, without state of its own. A click only calls `onClaim`; the row
 * changes once a new `state` arrives. The note below the list depends on whether the player is a
 * guest.
 */
import { Banner } from '../../shell/controls/Banner'
import { Card } from '../../shell/controls/Card'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { formatCount } from '../../shell/texts/numberTexts'
import { DAILY_MISSIONS, type DailyMission, type DailyMissionId } from '../catalogues/dailyMissions'
import { TransactionButton } from '../player/TransactionButton'
import { isDailyMissionComplete } from '../progression/missionProgress'
import type { ProgressionState } from '../progression/progressionState'
import { GuestNote } from './GuestNote'
import '../../shell/controls/HubTile.css'
import './DailyMissionsPanel.css'

/**
 * Keyed by `DailyMissionId`, so a new mission does not compile until it has an icon here.
 */
const MISSION_ICONS: Readonly<Record<DailyMissionId, string>> = {
  complete_one_match: '♛',
  win_one_match: '⚔',
  play_three_hands: '✦',
}

const DEVICE_COUNT_NOTE = 'Each device counts the matches that you play on it.'

const BUTTON_LABELS = { claimed: 'Claimed', ready: 'Claim', progress: 'Locked' } as const

type MissionsProps = {
  state: ProgressionState
  todayIso: string
  /**
   * The row hands the result back to `TransactionButton`, so a returned promise reaches the
   * button.
   */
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
      <p className="v-note">{DEVICE_COUNT_NOTE}</p>
    )}
  </section>
)

function MissionRow({ mission, state, todayIso, onClaim }: MissionsProps & { mission: DailyMission }) {
  const { id, title, target, counter, reward } = mission
  const { dailyMissionProgress, claimedDailyMissions } = state
  // The counters and claims in the record belong to the date stored with the progress. If that is
  // another day, both are ignored here, so the row shows 0 and no claim even before the record
  // itself is reset.
  const isToday = dailyMissionProgress.dateIso === todayIso
  const isReady = isDailyMissionComplete(state, id, todayIso)
  // The claim is checked first, because a claimed mission can still count as complete and would
  // otherwise offer its button again. Whatever is neither claimed nor ready is 'progress', which
  // the button shows as "Locked".
  const status = isToday && claimedDailyMissions.includes(id) ? 'claimed' : isReady ? 'ready' : 'progress'
  // A counter can run past the target: 5 with a target of 3 is shown as 3 / 3.
  const countedProgress = isToday ? Math.min(dailyMissionProgress[counter], target) : 0
  // A mission claimed on another device counts as complete, although this device's counter is lower.
  const shownProgress = status === 'claimed' ? target : countedProgress
  const coins = formatCount(reward.coins)
  const xp = formatCount(reward.xp)
  return (
    <Card as="li" className="mission" data-testid={`progression-mission-${id}`} data-state={status}>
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
          label={`${title} progress: ${shownProgress} of ${target}`}
          value={shownProgress}
          max={target}
          fillTestId={`progression-mission-bar-${id}`}
        />
        <span data-testid={`progression-mission-progress-${id}`}>
          {shownProgress} / {target}
        </span>
      </span>
      <TransactionButton
        size="small"
        tone={status === 'ready' ? 'gold' : 'quiet'}
        disabled={status !== 'ready'}
        className={status === 'ready' ? 'v-awaits' : undefined}
        aria-label={`${BUTTON_LABELS[status]}: ${title}`}
        data-testid={`progression-mission-claim-${id}`}
        onClick={() => onClaim(id)}
      >
        {BUTTON_LABELS[status]}
      </TransactionButton>
    </Card>
  )
}
