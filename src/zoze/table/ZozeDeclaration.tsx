/*
 * Asks the player for the trump suit and reports the answer through a callback. The cards appear
 * twice: as a text that describes the dialog to screen readers, and as card faces that are hidden
 * from them. The component keeps no state and does not close itself.
 */
import type { CSSProperties } from 'react'
import { Dialog } from '../../shell/controls/Dialog'
import { dealtHandText } from '../../table/hand/cardNames'
import { ZozeCardFace } from '../cards/ZozeCardFace'
import { ZOZE_SUIT_NAMES } from '../cards/zozeSuitStyles'
import { ZOZE_SUITS, type ZozeCard, type ZozeSuit } from '../rules/zozeCards'
import { SuitIcon } from './SuitIcon'
import './ZozeBanners.css'
import './ZozeDeclaration.css'

interface ZozeDeclarationProps {
  /**
   * All cards passed in are shown, while the sentence above them speaks of five, so pass exactly
   * five.
   */
  cards: readonly ZozeCard[]
  /**
   * The factor by which the contents of the dialog are enlarged.
   */
  zoom: number
  /**
   * Called on the first click on a suit; there is no step to confirm or undo the choice.
   */
  onDeclare: (suit: ZozeSuit) => void
}

/** The dialog in which the hakem chooses the trump suit, the zoze. The match waits for this choice. */
export function ZozeDeclaration({ cards, zoom, onDeclare }: ZozeDeclarationProps) {
  // Goes on the element inside the dialog, so the fixed card sizes scale with the text. A zoom of
  // 2 draws a card of 52 by 76 at 104 by 152.
  const size: CSSProperties = { zoom }
  return (
    <Dialog
      className="zoze-declare"
      labelledBy="zoze-declare-title"
      describedBy="zoze-declare-hand"
      testId="zoze-declare-modal"
    >
      <div className="zoze-sign" style={size}>
        <p className="zoze-declare__role">You are the Hakem</p>
        <h2 id="zoze-declare-title">Declare Zoze</h2>
        <p>Choose the trump suit from your first 5 cards.</p>
        {/* Screen readers read this text when the dialog opens. */}
        <p className="v-unseen" id="zoze-declare-hand">
          {dealtHandText(cards)}
        </p>
        <div className="zoze-declare__cards" aria-hidden="true">
          {cards.map((card) => (
            <ZozeCardFace key={card.id} card={card} width={52} height={76} />
          ))}
        </div>
        <div className="zoze-declare__suits">
          {ZOZE_SUITS.map((suit) => (
            <button key={suit} type="button" data-testid={`zoze-declare-${suit}`} onClick={() => onDeclare(suit)}>
              <SuitIcon suit={suit} />
              {ZOZE_SUIT_NAMES[suit]}
            </button>
          ))}
        </div>
      </div>
    </Dialog>
  )
}
