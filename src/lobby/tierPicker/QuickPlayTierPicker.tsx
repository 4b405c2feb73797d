import { type CSSProperties, useState } from 'react'
import { findTableTier, TABLE_TIERS, type TableTier, type TableTierId } from '../../economy/catalogues/tableTiers'
import { CoinIcon } from '../../economy/wallet/CoinIcon'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { bestTierFor, isTierUnlocked, quickPlayLoserReward, quickPlayWinnerReward } from './quickPlayRewards'
import './QuickPlayTierPicker.css'

type QuickPlayTierPickerProps = {
  open: boolean
  onClose: () => void
  onConfirm: (tier: TableTierId) => void
  coinsBalance: number
  initialTier?: TableTierId
  /** Whether the player is a guest. The dialog then says that guests earn no coins. */
  isGuest?: boolean
}

/** The dialog in which the player chooses a table for a quick match. Shows the rewards of the selected table. */
export const QuickPlayTierPicker = ({ open, ...picker }: QuickPlayTierPickerProps) =>
  open ? <OpenPicker {...picker} /> : null

function OpenPicker({
  onClose,
  onConfirm,
  coinsBalance,
  initialTier,
  isGuest,
}: Omit<QuickPlayTierPickerProps, 'open'>) {
  const defaultTier = initialTier ?? bestTierFor(coinsBalance)
  // The player's choice is discarded when the default table changes, for example after the player's coins are loaded.
  const [choice, setChoice] = useState({ tier: defaultTier, chosenForDefault: defaultTier })
  const selected = findTableTier(choice.chosenForDefault === defaultTier ? choice.tier : defaultTier)
  const canStart = isTierUnlocked(selected, coinsBalance)

  return (
    <Dialog
      className="tier-picker-backdrop"
      labelledBy="tier-picker-title"
      testId="quickplay-tier-picker-backdrop"
      onDismiss={onClose}
    >
      <div className="v-sheet tier-picker" data-testid="quickplay-tier-picker">
        <header>
          <Eyebrow>QUICK PLAY · TABLE TIER</Eyebrow>
          <h2 id="tier-picker-title" className="v-heading">
            Choose your table
          </h2>
        </header>
        <div role="radiogroup" aria-label="Table tiers" data-testid="quickplay-tier-picker-grid">
          {TABLE_TIERS.map((tier) => (
            <TierCard
              key={tier.id}
              tier={tier}
              isSelected={tier.id === selected.id}
              isLocked={!isTierUnlocked(tier, coinsBalance)}
              onSelect={() => setChoice({ tier: tier.id, chosenForDefault: defaultTier })}
            />
          ))}
        </div>
        <footer data-testid="quickplay-tier-picker-footer">
          <span>
            {isGuest && 'With an account: '}
            <b>+{formatLocalCount(quickPlayWinnerReward(selected))}</b> winner ·{' '}
            <b>+{formatLocalCount(quickPlayLoserReward(selected))}</b> even if lose
          </span>
          {isGuest && (
            <Link className="v-link" to={currentProduct().routes.signIn} data-testid="quickplay-tier-picker-signin">
              Sign in to earn
            </Link>
          )}
          <Button
            tone="gold"
            disabled={!canStart}
            data-tier={selected.id}
            data-testid="quickplay-tier-picker-confirm"
            onClick={() => onConfirm(selected.id)}
          >
            Start match <span aria-hidden="true">→</span>
          </Button>
        </footer>
        <CloseButton
          className="tier-picker-close"
          aria-label="Close tier picker"
          data-testid="quickplay-tier-picker-close"
          onClick={onClose}
        />
      </div>
    </Dialog>
  )
}

const TIER_COLOURS: Readonly<Record<TableTierId, { felt: string; rim: string }>> = {
  classic_felt: { felt: '#0f4731, #082b1d, #04140d', rim: '#f1d27a' },
  royal_green: { felt: '#135f3f, #0a3a26, #04190f', rim: '#ffe89a' },
  kandy_gold: { felt: '#d8c290, #a88e4a, #573e1a', rim: '#d4a85a' },
  colombo_night: { felt: '#0e1626, #060912, #02030a', rim: '#f4b6a8' },
  sapphire_table: { felt: '#103372, #061d4a, #02091f', rim: '#e6ecf5' },
}

type TierCardProps = { tier: TableTier; isSelected: boolean; isLocked: boolean; onSelect: () => void }

function TierCard({ tier, isSelected, isLocked, onSelect }: TierCardProps) {
  const { felt, rim } = TIER_COLOURS[tier.id]
  const swatch: CSSProperties = {
    background: `radial-gradient(circle at 50% 36%, ${felt})`,
    borderColor: rim,
    color: rim,
  }
  return (
    <button
      type="button"
      role="radio"
      className="v-card v-tile tier-card"
      data-lifts={!isLocked || undefined}
      aria-checked={isSelected}
      aria-disabled={isLocked}
      disabled={isLocked}
      data-tier={tier.id}
      data-locked={isLocked}
      data-testid={`quickplay-tier-picker-tier-${tier.id}`}
      onClick={onSelect}
    >
      <span className="tier-swatch" style={swatch} data-table-theme={tier.id}>
        <svg viewBox="0 0 40 40" aria-hidden="true">
          <circle cx="20" cy="20" r="14" />
          {isLocked ? (
            <path d="M15 19v-3a5 5 0 0 1 10 0v3M13 19h14v9H13Z" className="tier-lock" />
          ) : (
            <path d="m20 11 2.6 6.4L29 20l-6.4 2.6L20 29l-2.6-6.4L11 20l6.4-2.6Z" />
          )}
        </svg>
      </span>
      <strong>{tier.title}</strong>
      <span className="v-note">
        <b>+{formatLocalCount(quickPlayWinnerReward(tier))}</b> to win
      </span>
      <Chip className="tier-status">
        {isLocked ? (
          <>
            <CoinIcon /> {formatLocalCount(tier.unlockRequirement)}
          </>
        ) : isSelected ? (
          'Selected'
        ) : (
          'Tap'
        )}
      </Chip>
    </button>
  )
}
