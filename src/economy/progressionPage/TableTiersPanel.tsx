import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { formatCount } from '../../shell/texts/numberTexts'
import { tierFelt } from '../catalogues/tableSkins'
import { TABLE_TIERS, type TableTier, type TableTierId } from '../catalogues/tableTiers'
import { FeltPicture } from '../cosmetics/FeltPicture'
import { isTableTierUnlocked } from '../progression/tableTierChoice'
import { GuestNote } from './GuestNote'
import './TableTiersPanel.css'

type TiersProps = {
  /** Table tier of the next match. */
  selectedId: TableTierId
  balance: number | null
  onSelect: (tierId: TableTierId) => void
}

/** The table tiers, with the balance that each one needs. */
export const TableTiersPanel = ({ isGuest, ...tiers }: TiersProps & { isGuest: boolean }) => (
  <section className="progression-panel" aria-label="Table tiers" data-testid="progression-tiers-card">
    <h3 className="v-unseen">Table tiers</h3>
    <TileGrid as="ul" className="table-tiers">
      {TABLE_TIERS.map((tier) => (
        <TableTierCard key={tier.id} tier={tier} {...tiers} />
      ))}
    </TileGrid>
    {isGuest && (
      <GuestNote testId="progression-tiers-sign-in">Only players with an account earn these coins.</GuestNote>
    )}
    <p className="progression-note" data-testid="progression-tiers-trust">
      Table tiers are visual / prestige rooms unlocked by your Velmora Coins balance. Selecting or entering a tier never
      deducts coins. Winner bonus and completion reward are small fixed amounts minted by the game when the match ends —
      they never scale as a percentage of the unlock requirement. No cash value, no betting, no deposits or withdrawals,
      no gameplay advantage.
    </p>
  </section>
)

function TableTierCard({ selectedId, balance, tier, onSelect }: TiersProps & { tier: TableTier }) {
  const { id, title, unlockRequirement, winnerBonus, loserCompletionReward } = tier
  const isOpen = isTableTierUnlocked(balance, id)
  const isSelected = selectedId === id
  return (
    <Tile
      as="li"
      className="table-tier"
      data-testid={`progression-tier-${id}`}
      data-locked={!isOpen}
      data-selected={isSelected}
    >
      <FeltPicture felt={tierFelt(id)} />
      <strong className="v-heading">{title}</strong>
      <span>
        Unlock requirement: <b>{formatCount(unlockRequirement)}</b> Velmora Coins
      </span>
      <span>Winner bonus: {formatCount(winnerBonus)} coins</span>
      <span>Completion reward: {formatCount(loserCompletionReward)} coins</span>
      <em className="v-unseen-low">Selecting or entering a table tier never deducts coins.</em>
      {isSelected ? (
        <Chip className="progression-pill" data-kind="selected">
          Selected
        </Chip>
      ) : isOpen ? (
        <Button
          size="small"
          tone="green"
          aria-label={`Select tier: ${title}`}
          data-testid={`progression-tier-select-${id}`}
          onClick={() => onSelect(id)}
        >
          Select tier
        </Button>
      ) : (
        <Chip className="progression-pill" tone="gold">
          Unlock requirement not met
        </Chip>
      )}
    </Tile>
  )
}
