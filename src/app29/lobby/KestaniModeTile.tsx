/*
 * Renders one mode of the lobby as a tile that can be pressed as a whole. Whether the tile has an
 * action decides its behaviour: with one it gets the press handler and the look of a button,
 * without one the class `is-coming` and a chip.
 */
import { useNavigate } from 'react-router'
import { Bn } from '../../game29/brand/Bn'
import { Chip } from '../../shell/controls/Card'
import { pressableProps } from '../../shell/controls/pressable'
import type { KestaniLobbyModeTile } from './kestaniModes'
import '../../shell/controls/layout.css'
import '../frame/kestaniPage.css'
import './KestaniModeTile.css'

/** Tile of a game mode. Planned modes are readable, but not clickable. */
export function KestaniModeTile({ tile }: { tile: KestaniLobbyModeTile }) {
  const { id, Icon, title, bengali, desc, shortText, size, action } = tile
  // Called for planned modes too, since React needs the same hooks in the same order on each
  // render.
  const navigate = useNavigate()
  // The filter drops the parts that do not apply. Quick Play ends in `is-featured`; the private
  // table has neither size nor action and ends in `is-coming`.
  const classes = ['v-card v-panel v-sheen k29-alpona k29-mode', size && `is-${size}`, !action && 'is-coming']
    .filter(Boolean)
    .join(' ')
  // Without an action, `action && true` is undefined, so the attribute is left out, and spreading
  // undefined adds no props. The button inside is a mere span, because the tile itself takes the
  // press and a real button would nest one control in another.
  return (
    <div
      className={classes}
      data-mode={id}
      data-lifts={action && true}
      data-testid={`kestani29-mode-${id}`}
      {...(action && pressableProps(() => navigate(action.to)))}
    >
      <span className="k29-mode-corners" aria-hidden="true">
        ◆ ◆
      </span>
      {/* The picture is loaded lazily, because small screens hide it. */}
      <img className="k29-mode-art" src={`/kestani-art/${id}.webp`} width={360} height={230} alt="" loading="lazy" />
      <div className="k29-mode-name">
        <span className="k29-mode-icon">
          <Icon size={28} title={title} />
        </span>
        <div>
          <h3 className="v-heading">{title}</h3>
          <Bn>{bengali}</Bn>
        </div>
      </div>
      <p className="v-note k29-mode-desc">{desc}</p>
      <p className="v-note k29-mode-brief">{shortText}</p>
      {action ? (
        <span className="v-button" data-tone={size === 'featured' ? 'gold' : 'quiet'} data-size="small">
          {action.buttonLabel} →
        </span>
      ) : (
        <Chip tone="gold">Coming soon</Chip>
      )}
    </div>
  )
}
