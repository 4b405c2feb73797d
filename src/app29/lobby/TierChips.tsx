/*
 * Renders the choice of bot strength as a group of buttons and reports the pressed tier to the
 * caller, which holds the selection.
 */
import { KESTANI_TIER_CHIPS, type KestaniTier } from './kestaniModes'
import './TierChips.css'

type TierChipsProps = { selected: KestaniTier; onSelect: (tier: KestaniTier) => void }

/**
 * Tiers are compared by identity, so `selected` must be an element of KESTANI_TIER_CHIPS itself. A
 * copy with the same id would leave all buttons unpressed.
 */
export const TierChips = ({ selected, onSelect }: TierChipsProps) => (
  <div className="k29-tiers" role="group" aria-label="Bot strength">
    {KESTANI_TIER_CHIPS.map((tier) => (
      <button
        key={tier.id}
        type="button"
        className="v-row v-reach"
        aria-pressed={tier === selected}
        data-active={tier === selected}
        data-testid={`kestani29-tier-${tier.id}`}
        onClick={() => onSelect(tier)}
      >
        <b>{tier.label}</b>
        <small>{tier.hint}</small>
      </button>
    ))}
  </div>
)
