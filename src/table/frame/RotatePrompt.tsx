import './RotatePrompt.css'

/** Covers the table on a phone held upright. The style sheet decides when. */
export function RotatePrompt() {
  return (
    <div className="rotate-prompt" role="alert" aria-live="polite">
      <span className="rotate-prompt__phone" aria-hidden="true">
        📱
      </span>
      <h2>ROTATE YOUR DEVICE</h2>
      <p>
        Velmora 304 plays in landscape so the table fits four seats around the felt. Turn your phone sideways to begin.
      </p>
    </div>
  )
}
