import { useState } from 'react'
import { STARTER_BUNDLE_COINS, STARTER_BUNDLE_XP } from '../../economy/catalogues/prices'
import { Button } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { formatCount } from '../../shell/texts/numberTexts'
import { CinematicStage, CinematicText } from './CinematicStage'
import { ClaimCelebration } from './ClaimCelebration'
import {
  OnboardingCardBackIcon,
  OnboardingCoinIcon,
  OnboardingLaurelCrown,
  OnboardingXpIcon,
} from './onboardingPictures'
import './ClaimView.css'

const REWARDS = [
  { id: 'coins', Icon: OnboardingCoinIcon, amount: `+${formatCount(STARTER_BUNDLE_COINS)}`, name: 'Velmora Coins' },
  { id: 'xp', Icon: OnboardingXpIcon, amount: `+${formatCount(STARTER_BUNDLE_XP)}`, name: 'Starter XP' },
  { id: 'cosmetic', Icon: OnboardingCardBackIcon, amount: '1', name: 'Card Back' },
] as const

type ClaimViewProps = { isClaiming: boolean; reducedMotion: boolean; onClaim: () => void }

export function ClaimView({ isClaiming, reducedMotion, onClaim }: ClaimViewProps) {
  const [tiles, setTiles] = useState<HTMLElement | null>(null)
  return (
    <CinematicStage step="complete" reducedMotion={reducedMotion}>
      <div className="cinema-words" data-view="claim">
        <OnboardingLaurelCrown />
        <CinematicText
          eyebrow="Tutorial Complete · Starter Bundle Awarded"
          title="Welcome, Card Master"
          subtitle="Your seat at the royal table is ready. Take your starter bundle in and play your first ranked hand."
        />
        <ul ref={setTiles} className="claim-rewards" data-testid="onboarding-rewards">
          {REWARDS.map(({ id, Icon, amount, name }) => (
            <Card as="li" key={id} data-testid={`onboarding-reward-${id}`}>
              <Icon />
              <b className="v-heading">{amount}</b>
              <span className="v-note">{name}</span>
            </Card>
          ))}
        </ul>
        <Button
          tone="gold"
          className={isClaiming ? 'cinema-next' : 'v-awaits cinema-next'}
          disabled={isClaiming}
          data-claiming={isClaiming}
          data-testid="onboarding-next"
          onClick={onClaim}
        >
          {isClaiming ? (
            'Claimed'
          ) : (
            <>
              Claim & Enter Lobby <span aria-hidden="true">→</span>
            </>
          )}
        </Button>
      </div>
      {isClaiming && !reducedMotion && tiles && <ClaimCelebration tiles={tiles} />}
    </CinematicStage>
  )
}
