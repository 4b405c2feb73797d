import type { ReactNode } from 'react'
import { pressableProps } from '../../shell/controls/pressable'
import { useTestId } from '../../shell/product/testIds'
import { type DeckTheme, deckPaletteStyle } from '../catalogues/deckCatalogue'
import { DeckPreview } from './DeckPreview'
import './DeckCard.css'

type DeckCardProps = {
  deck: DeckTheme
  /** The product's initial, shown on the middle playing card of the preview. */
  initial: ReactNode
  isOwned: boolean
  isEquipped: boolean
  /** Content in the corner of the preview. */
  badge?: ReactNode
  /** Content beside the name. */
  besideName?: ReactNode
  /** Called when the player clicks anywhere on the panel. Without a handler, only its buttons can be clicked. */
  onPress?: () => void
  testId?: string
  /** Buttons for this deck. */
  children?: ReactNode
}

/** Panel with the preview, name and buttons of a deck. The parent element needs the class `deck-grid`. */
export function DeckCard(props: DeckCardProps) {
  const {
    deck,
    initial,
    isOwned,
    isEquipped,
    badge,
    besideName,
    onPress,
    testId = `deck-card-${deck.id}`,
    children,
  } = props
  const testIdOf = useTestId()
  return (
    <li>
      <article
        className="v-card deck-card"
        style={deckPaletteStyle(deck)}
        data-testid={testIdOf(testId)}
        data-deck-id={deck.id}
        data-equipped={isEquipped}
        data-default={isEquipped}
        data-owned={isOwned}
        {...(onPress && pressableProps(onPress))}
      >
        {badge}
        <DeckPreview initial={initial} />
        <header>
          <h2 className="v-heading">{deck.name}</h2>
          {besideName}
        </header>
        <p>{deck.tagline}</p>
        {children}
      </article>
    </li>
  )
}
