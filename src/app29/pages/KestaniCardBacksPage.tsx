import { CardBackTile } from '../../economy/cardBacks/CardBackTile'
import { CARD_BACK_RARITY_STYLES } from '../../economy/cardBacks/cardBackTiles'
import { useCardBackVault } from '../../economy/cardBacks/useCardBackVault'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { useToast } from '../../shell/controls/Toast'
import { BackToLobby } from '../frame/BackToLobby'
import './KestaniCardBacksPage.css'

/** The card backs that both products share. Clicking an owned one equips it. */
export function KestaniCardBacksPage() {
  const { tiles, equip } = useCardBackVault()
  const [toast, showToast] = useToast('kestani29-card-backs-toast', 2400)
  const equipBack = async (backId: string) => {
    const outcome = await equip(backId)
    if (!outcome.ok) showToast(outcome.message, 'danger')
  }
  return (
    <KestaniHubFrame page="cardBacks">
      <div className="k29-flow k29-cb-page" data-testid="kestani29-cb-root">
        <Kestani29Coin29 />
        <HeroHead
          title="Card Back Vault"
          subtitle={<Bn>কার্ড পিঠ · ভাণ্ডার</Bn>}
          aside={`${tiles.length} premium card backs · ${tiles.filter(({ owned }) => owned).length} unlocked · One platform-wide library — equip a back here and it shows up in every Orvelle Games sibling.`}
        />
        <Banner aria-label="Preview gallery">Full Gallery</Banner>
        <div className="card-back-grid" data-testid="kestani29-cb-grid">
          {tiles.map((tile) => {
            const { visual, owned, equipped } = tile
            const rank = equipped ? 'Equipped' : owned ? 'Owned' : CARD_BACK_RARITY_STYLES[visual.rarity].label
            return (
              <CardBackTile
                key={visual.id}
                tile={tile}
                testId={`cb-tile-${visual.id}`}
                label={`${visual.name} — ${rank}`}
                onPress={owned ? () => void equipBack(visual.id) : undefined}
              >
                <Chip tone={equipped ? 'gold' : owned ? 'good' : undefined}>{rank}</Chip>
              </CardBackTile>
            )
          })}
        </div>
        <Eyebrow>Cosmetics only · no gameplay advantage · no cash-out</Eyebrow>
        <BackToLobby code="cb" />
      </div>
      {toast}
    </KestaniHubFrame>
  )
}
