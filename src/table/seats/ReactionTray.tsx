import type { ReactionChoice } from '../../engine/view/tableView'

interface ReactionTrayProps {
  reactions: readonly ReactionChoice[]
  onSelect: (glyph: string) => void
}

/** The reactions that a player can send. */
export function ReactionTray({ reactions, onSelect }: ReactionTrayProps) {
  return (
    <div
      className="corner-reaction-tray pt-plate"
      data-testid="corner-reaction-tray"
      role="menu"
      aria-label="Reactions"
    >
      {reactions.map(({ glyph, label }) => (
        <button
          key={glyph}
          type="button"
          className="corner-reaction-tray-btn"
          data-testid={`corner-reaction-${glyph}`}
          role="menuitem"
          aria-label={label}
          title={label}
          onClick={(event) => {
            event.stopPropagation()
            onSelect(glyph)
          }}
        >
          {glyph}
        </button>
      ))}
    </div>
  )
}
