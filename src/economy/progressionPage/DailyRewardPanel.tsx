/*
 * Shows the seven-day login reward as a headline, a strip of chests and one claim button. The
 * headline and the strip follow from one number, the day that counts as today, while the button
 * depends on whether a claim is open. The panel changes nothing itself: a click calls `onClaim`,
 * and the display moves on when a new `state` or date comes in. A note about the account's
 * separate bonus is added for guests or members.
 */
import { Banner } from '../../shell/controls/Banner'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { formatCount } from '../../shell/texts/numberTexts'
import { DAILY_LOGIN_REWARDS } from '../catalogues/prices'
import { TransactionButton } from '../player/TransactionButton'
import { isDailyLoginRewardAvailable, nextDailyLoginDay } from '../progression/dailyLogin'
import type { ProgressionState } from '../progression/progressionState'
import { DailyChestIcon } from './DailyChestIcon'
import { GuestNote } from './GuestNote'
import './DailyRewardPanel.css'

type DailyRewardPanelProps = {
  state: ProgressionState
  todayIso: string
  /**
   * Version of the note about the account's daily bonus: for guests or for signed-in players. `null` hides the note,
   * while the bonus is turned off or the player's identity is unknown.
   */
  bonusNoteFor: 'guest' | 'member' | null
  onClaim: () => void
}

/**
 * Words for the chest's label. The icon is hidden from screen readers, so this label is what tells
 * them the state.
 */
const DAY_STATUS = { past: 'claimed', today: 'today', future: 'locked' } as const

/** The daily login reward, with one chest for each of the seven days. */
export function DailyRewardPanel({ state, todayIso, bonusNoteFor, onClaim }: DailyRewardPanelProps) {
  const canClaim = isDailyLoginRewardAvailable(state, todayIso)
  // While a claim is open, this is the day about to be paid. Afterwards it is the stored streak,
  // so that the strip does not jump ahead to the next chest on the same day. If the result is 4,
  // chests 1 to 3 are past, 4 is today and 5 to 7 are locked.
  const today = canClaim ? nextDailyLoginDay(state) : state.dailyRewardStreak
  // Days count from 1 and the array from 0, so day 4 reads index 3. A day without an entry gives a
  // reward of 0.
  const reward = formatCount(DAILY_LOGIN_REWARDS[today - 1] ?? 0)
  return (
    <section className="progression-panel" data-testid="progression-daily-card">
      <Banner level={3} data-testid="pg-card-banner-daily-reward">
        Daily reward
      </Banner>
      <p className="daily-headline" data-testid="progression-daily-headline">
        <span>
          Streak: Day <b>{today}</b> of 7
        </span>{' '}
        <span>
          Today's reward · <b>{reward}</b> Velmora Coins
        </span>
      </p>
      <TileGrid as="ol" className="daily-strip" data-testid="progression-daily-strip">
        {DAILY_LOGIN_REWARDS.map((coins, index) => {
          // Must use the same count from 1 as `today`, because the two are compared below.
          const day = index + 1
          const dayState = day < today ? 'past' : day === today ? 'today' : 'future'
          return (
            <Tile
              as="li"
              key={day}
              className={dayState === 'today' ? 'v-awaits' : undefined}
              aria-label={`Day ${day} — ${DAY_STATUS[dayState]}, ${formatCount(coins)} Velmora Coins`}
              data-testid={`progression-daily-day-${day}`}
              data-state={dayState}
              data-today={dayState === 'today'}
              data-claimed={dayState === 'past'}
            >
              <DailyChestIcon state={dayState} />
              <span>Day {day}</span>
              <b className="v-heading">{formatCount(coins)}</b>
            </Tile>
          )
        })}
      </TileGrid>
      <div className="daily-claim">
        <p className="v-note">Claim once a day · Fixed schedule loops on day 8 · No randomness.</p>
        <TransactionButton
          tone="gold"
          className={`daily-claim-button${canClaim ? ' v-sheen' : ''}`}
          disabled={!canClaim}
          data-testid="progression-daily-claim"
          onClick={onClaim}
        >
          {canClaim ? `Claim ${reward} 🪙` : 'Claimed today'}
        </TransactionButton>
      </div>
      {bonusNoteFor === 'guest' && (
        <GuestNote testId="progression-daily-sign-in">
          This one is for guests, too. An account adds the Daily Bonus of the lobby.
        </GuestNote>
      )}
      {bonusNoteFor === 'member' && (
        <p className="v-note daily-account">
          This reward stays on this device. Your account has its own Daily Bonus in the lobby, behind your picture.
        </p>
      )}
      <p className="progression-note">
        Velmora Coins are an in-game soft currency only. No cash value. Fixed 7-day schedule, loops on day 8. No
        randomness.
      </p>
    </section>
  )
}
