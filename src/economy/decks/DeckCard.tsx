import type { ReactNode } from 'react'
import { pressableProps } from '../../shell/controls/pressable'
import { useTestId } from '../../shell/product/testIds'
import { type DeckTheme, deckPaletteStyle } from '../catalogues/deckCatalogue'
import { DeckMat } from './DeckMat'
import './DeckCard.css'

type DeckCardProps = {
  deck: DeckTheme
  /** The product's initial on the middle card. */
  initial: ReactNode
  isOwned: boolean
  isEquipped: boolean
  /** Content in the corner of the preview. */
  badge?: ReactNode
  /** Content beside the name. */
  besideName?: ReactNode
  /** Called when the card is clicked. Without a handler the card is not clickable. */
  onPress?: () => void
  testId?: string
  /** Buttons for this deck. */
  children?: ReactNode
}

/** Card of a table theme, for use in a `deck-grid`. */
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
        <DeckMat initial={initial} />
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
