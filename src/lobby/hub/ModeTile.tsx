import { type CSSProperties, memo } from 'react'
import { preload } from 'react-dom'
import { SuitGlyph } from '../../cardart/faces/SuitGlyph'
import { Button } from '../../shell/controls/Button'
import { useLocale } from '../../shell/strings/useLocale'
import { LOBBY_MODES, type LobbyMode } from './modes'
import { TILE_PICTURE_AREA } from './tilePicture'
import './ModeTile.css'

const pictureOf = (id: LobbyMode['id']) => `/lobby-art/${id}.webp`

/**
 * Starts to load the pictures of the game modes while the lobby is still rendering. Only the lobby calls this function,
 * because other pages import this module long before the pictures are needed.
 */
export function preloadModePictures(): void {
  for (const { id } of LOBBY_MODES) preload(pictureOf(id), { as: 'image' })
}

type ModeTileProps = { mode: LobbyMode; index: number; onChoose: (mode: LobbyMode['id']) => void }

/** Tile of a game mode. A click anywhere on the tile opens the mode, and a button does the same for keyboard users. */
export const ModeTile = memo(function ModeTile({ mode, index, onChoose }: ModeTileProps) {
  const { id, testName, watermark, Icon, badge } = mode
  const { t } = useLocale()
  const { title, subtitle, description, buttonLabel, shortButtonLabel, status = mode.status } = mode.texts(t)
  const testId = `lobby-mode-${testName}`
  const delay: CSSProperties = { animationDelay: `${index * 80}ms` }
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users press the button inside, whose click event bubbles up to this element
    // biome-ignore lint/a11y/noStaticElementInteractions: the same
    <div
      className={badge ? 'mode-tile featured' : 'mode-tile'}
      data-mode={id}
      data-testid={testId}
      style={delay}
      onClick={() => onChoose(id)}
    >
      <svg className="mode-tile-art" viewBox="0 0 320 180" aria-hidden="true" focusable="false">
        {/* The picture is a background image, because browsers show a broken-image icon for an `img` that fails to
            load. */}
        <foreignObject {...TILE_PICTURE_AREA}>
          <div className="mode-tile-picture" style={{ backgroundImage: `url(${pictureOf(id)})` }} />
        </foreignObject>
      </svg>
      <span className="mode-tile-glint" aria-hidden="true" />
      <i className="mode-tile-corner" aria-hidden="true" />
      <i className="mode-tile-corner" aria-hidden="true" />
      {badge && (
        <span className="mode-tile-badge" data-testid={`${testId}-badge`}>
          {badge}
        </span>
      )}
      <div className="mode-tile-words">
        <svg className="mode-tile-watermark" viewBox="-60 -60 120 120" aria-hidden="true" focusable="false">
          <SuitGlyph suit={watermark} fill="currentColor" />
        </svg>
        <span className="mode-tile-medallion" data-testid={`${testId}-icon`}>
          <Icon size={40} />
        </span>
        <h2 id={`${testId}-title`}>{title}</h2>
        <p className="mode-tile-subtitle">{subtitle}</p>
        <p className="v-note mode-tile-description">{description}</p>
        <p className="v-note mode-tile-status" data-testid={`${testId}-status`}>
          <i aria-hidden="true" /> {status}
        </p>
        <Button
          className="mode-tile-call"
          tone={id === 'casual' ? 'gold' : 'green'}
          aria-describedby={`${testId}-title`}
          data-testid={`${testId}-cta`}
        >
          <span className={shortButtonLabel && 'mode-tile-long'}>{buttonLabel}</span>
          {shortButtonLabel && <span className="mode-tile-short">{shortButtonLabel}</span>}
        </Button>
      </div>
    </div>
  )
})
