import { useEffect, useId, useRef, useState } from 'react'
import { AnimatedNumber } from '../../shell/celebration/AnimatedNumber'
import { ConfettiTrigger } from '../../shell/celebration/ConfettiTrigger'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { cosmeticRewardTitle } from './cosmeticRewards'
import type { LevelUpEnvelope } from './levelUpEnvelope'
import { RewardPicture } from './RewardPicture'
import '../wallet/CoinChip.css'
import './LevelUpOverlay.css'

const CONFETTI_DELAY_MS = 720
const CONTINUE_DELAY_MS = 1900
const COUNT_UP_MS = 900

type LevelUpOverlayProps = { envelope: LevelUpEnvelope; onDismiss: () => void; autoDismissMs?: number }

/** Full-screen celebration of a new level. The parent must remove it in `onDismiss`. */
export function LevelUpOverlay({ envelope, onDismiss, autoDismissMs = 12_000 }: LevelUpOverlayProps) {
  const headlineId = useId()
  const continueButton = useRef<HTMLButtonElement>(null)
  const [isCelebrating, setCelebrating] = useState(false)
  const [canContinue, setCanContinue] = useState(false)

  useEffect(() => {
    const timers = [
      setTimeout(() => setCelebrating(true), CONFETTI_DELAY_MS),
      setTimeout(() => setCanContinue(true), CONTINUE_DELAY_MS),
    ]
    return () => timers.forEach(clearTimeout)
  }, [])

  useEffect(() => {
    const timer = setTimeout(onDismiss, autoDismissMs)
    return () => clearTimeout(timer)
  }, [onDismiss, autoDismissMs])

  useEffect(() => {
    if (canContinue) continueButton.current?.focus({ preventScroll: true })
  }, [canContinue])

  const { previousLevel, newLevel, outcome, levelUpMilestoneLabel, levelUpTitleFlairs } = envelope
  const levelCount = newLevel - previousLevel
  const newLevelLabel = levelCount > 1 ? `+${levelCount} Levels` : 'New Level'
  return (
    <Dialog
      className="level-up"
      labelledBy={headlineId}
      testId="level-up-overlay"
      onDismiss={canContinue ? onDismiss : undefined}
    >
      <span className="level-up__rays" aria-hidden="true" />
      <div className="v-sheet level-up__card" data-testid="level-up-card">
        <section className="level-up__news">
          <header className="level-up__head">
            <Eyebrow>{outcome === 'win' ? 'Victory' : 'Effort Rewarded'} · New Tier</Eyebrow>
            <h2 className="v-polished level-up__headline" id={headlineId}>
              LEVEL UP!
            </h2>
            {levelUpMilestoneLabel && (
              <p className="v-heading v-awaits level-up__milestone" data-testid="level-up-milestone">
                ✦ {levelUpMilestoneLabel} ✦
              </p>
            )}
          </header>

          <div className="level-up__levels" role="group" aria-label={`Level ${previousLevel} to ${newLevel}`}>
            <span className="level-up__was">
              <s>{previousLevel}</s>
              <small>Was</small>
            </span>
            <span className="level-up__arrow" aria-hidden="true">
              ›
            </span>
            <span className="level-up__now">
              <Crown />
              <span className="level-up__medal">
                <AnimatedNumber value={newLevel} durationMs={COUNT_UP_MS} testId="level-up-new-level" />
              </span>
              {/* The pages of 29 also show a level of their own. */}
              <small>{isKestaniPage() ? 'Account Level' : newLevelLabel}</small>
            </span>
          </div>
        </section>

        <section className="level-up__gains">
          <Rewards envelope={envelope} />

          {levelUpTitleFlairs.length > 0 && (
            <div className="level-up__flair" data-testid="level-up-flair">
              <small>Honorific</small>
              {levelUpTitleFlairs.map((flair) => (
                <Chip key={flair} tone="gold">
                  {flair}
                </Chip>
              ))}
            </div>
          )}

          <footer className="level-up__actions">
            <Button
              tone="gold"
              className={canContinue ? 'v-sheen' : undefined}
              ref={continueButton}
              disabled={!canContinue}
              data-testid="level-up-continue"
              onClick={onDismiss}
            >
              Continue
            </Button>
          </footer>
        </section>
      </div>
      <ConfettiTrigger trigger={isCelebrating} variant="match" intensity={1.3} />
    </Dialog>
  )
}

function Rewards({ envelope: { levelUpBonusCoins: coins, levelUpUnlockedCosmetics: grantedIds } }: RewardsProps) {
  if (coins <= 0 && grantedIds.length === 0) return null
  return (
    <ul className="level-up__rewards" data-testid="level-up-rewards">
      {coins > 0 && (
        <li data-testid="level-up-reward-coins">
          <i className="coin-disc" data-letter="V" aria-hidden="true" />
          <AnimatedNumber
            className="level-up__amount"
            value={coins}
            durationMs={COUNT_UP_MS}
            format={(value) => `+${formatLocalCount(value)}`}
          />
          <small>Velmora Coins</small>
          <span className="level-up__where">on this device</span>
        </li>
      )}
      {grantedIds.map((id) => (
        <li key={id} data-testid={`level-up-reward-cosmetic-${id}`}>
          <RewardPicture id={id} />
          <span className="level-up__gift">{cosmeticRewardTitle(id)}</span>
          <small>Unlocked Gift</small>
        </li>
      ))}
    </ul>
  )
}

type RewardsProps = { envelope: LevelUpEnvelope }

function Crown() {
  return (
    <svg className="level-up__crown" viewBox="0 0 48 34" aria-hidden="true">
      <path d="M5 28 2 8l11 8L24 3l11 13 11-8-3 20Z" />
      <path d="M6 31h36" />
      <circle cx="24" cy="21" r="3" />
    </svg>
  )
}
