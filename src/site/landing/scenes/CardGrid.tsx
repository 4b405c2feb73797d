/*
 * Lays out the cards of a landing section as a list in three or four columns. Looks are passed to
 * the stylesheets through data attributes, and optional parts that are missing leave no element
 * behind.
 */
import type { ReactNode } from 'react'
import '../../../shell/controls/controls.css'
import '../../../shell/controls/layout.css'
import './CardGrid.css'

export type SceneCard = {
  /**
   * Also the React key, so titles must be unique within a grid.
   */
  title: string
  text: ReactNode
  /** An icon character from the application's symbol font. */
  icon?: string
  /** Small text above or below the title. */
  meta?: string
  foot?: ReactNode
  /**
   * A ribbon also marks the whole card as featured, through an empty `data-featured` attribute
   * that is absent on other cards.
   */
  ribbon?: string
  tone?: string
}

type CardGridProps = { cards: readonly SceneCard[]; columns: 3 | 4; variant?: string }

export function CardGrid({ cards, columns, variant }: CardGridProps) {
  return (
    <ul className="land-grid" data-columns={columns} data-look={variant}>
      {cards.map(({ title, text, icon, meta, foot, ribbon, tone }) => (
        <li key={title} className="v-card v-panel land-card" data-tone={tone} data-featured={ribbon ? '' : undefined}>
          {ribbon && <span className="land-card-ribbon">{ribbon}</span>}
          {icon && (
            <span className="land-sign" aria-hidden="true">
              {icon}
            </span>
          )}
          <h3 className="v-heading">{title}</h3>
          {meta && <p className="land-card-meta">{meta}</p>}
          <p>{text}</p>
          {foot && <div className="land-card-foot">{foot}</div>}
        </li>
      ))}
    </ul>
  )
}
