/*
 * Renders the boards of PREVIEW_CALLOUT_BOARDS as sections, each with a grid of samples and their
 * explanations. All content comes from that list.
 */
import { PREVIEW_CALLOUT_BOARDS } from './previewCallouts'
import './PreviewSceneCallouts.css'

/** A legend of the table's symbols, with their names and meanings. */
export function PreviewSceneCallouts() {
  // Headings and names serve as React keys, so headings must be unique across boards and names
  // within a board. A board without a note gets no paragraph.
  return (
    <div className="vp-callouts" data-testid="v304-scene-callouts">
      {PREVIEW_CALLOUT_BOARDS.map(({ heading, note, columns, callouts }) => (
        <section key={heading}>
          <h2>{heading}</h2>
          {note && <p>{note}</p>}
          <div className="vp-callouts__grid" style={{ gridTemplateColumns: `repeat(${columns}, 1fr)` }}>
            {callouts.map(({ name, text, sample }) => (
              <article key={name} className="vp-plate">
                <div className="vp-callout__sample">{sample}</div>
                <h3>{name}</h3>
                <p>{text}</p>
              </article>
            ))}
          </div>
        </section>
      ))}
    </div>
  )
}
