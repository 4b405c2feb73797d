/*
 * Renders the real `PlayTable` with prepared sample states: one large table for the phase chosen
 * in the selector, and below it a grid with one table for each phase in `PREVIEW_PHASE_ORDER`.
 * That list also supplies the selector's options and the count in the texts, so they stay in step.
 * The checkbox for reduced motion acts in two ways, as a prop of all tables and through the app's
 * own motion setting, which is put back when the page closes.
 */
import { useEffect, useState } from 'react'
import { NOOP_TABLE_HANDLERS, type TABLE_PHASE } from '../../engine/view/tableView'
import { Link } from '../../shell/history/Link'
import { motionPreference, setReducedMotion } from '../../shell/motion/motionPreference'
import { PlayTable } from '../play/PlayTable'
import { PHASE_SAMPLE_STATES, PREVIEW_PHASE_LABELS, PREVIEW_PHASE_ORDER } from '../samples/phaseSamples'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import './PlayTablePreviewPage.css'

/** Shows the table in every phase, for checking its design. The tables are not playable and record nothing. */
export function PlayTablePreviewPage() {
  const [heroPhase, setHeroPhase] = useState<TABLE_PHASE>('PLAYING')
  const [isMotionOff, setStill] = useState(false)
  // The checkbox can only add to the stored preference: if that already asks for reduced motion,
  // motion stays reduced with the box unticked. The cleanup sets the stored value again, before
  // each new run and on leaving the page. With a preference of `false`, ticking the box sets
  // `true`, and leaving sets `false`, so the choice does not reach the rest of the app.
  useEffect(() => {
    const { reduced } = motionPreference.read()
    setReducedMotion(isMotionOff || reduced)
    return () => setReducedMotion(reduced)
  }, [isMotionOff])
  const phases = PREVIEW_PHASE_ORDER.length
  // The selector's handler uses `selectedIndex` as an index into `PREVIEW_PHASE_ORDER`, which
  // gives a typed phase where the option's value would be a plain string. This holds only while
  // the options are exactly that list in its order: the third option has index 2 and gives the
  // third phase. An extra option in front would shift all of them.
  return (
    <div className="ptp-page" data-testid="playtable-preview-page">
      <div className="ptp-content">
        <header className="ptp-header">
          <p className="ptp-eyebrow">Velmora 304 · Production component</p>
          <h1>PlayTable</h1>
          <p>
            Premium 4-player landscape trick-taking table. Pure visual component. Reference canvas <b>932 × 430 pt</b>
            {'; hero scales as a clean 2× upscale at '}
            <b>1864 × 860</b>. All {phases} phases render from the sample state factory.
          </p>
          <div className="ptp-meta">
            <Link to="/lobby" data-testid="ptp-back-lobby">
              ← Lobby
            </Link>
            <span>Cinzel · Cinzel Decorative · Inter</span>
            <span>Landscape only · safe-area aware</span>
          </div>
          <div className="ptp-controls">
            <label>
              Phase shown in hero
              <select
                data-testid="ptp-hero-phase-select"
                value={heroPhase}
                onChange={({ target }) => setHeroPhase(PREVIEW_PHASE_ORDER[target.selectedIndex])}
              >
                {PREVIEW_PHASE_ORDER.map((phase) => (
                  <option key={phase} value={phase}>
                    {PREVIEW_PHASE_LABELS[phase]}
                  </option>
                ))}
              </select>
            </label>
            <label>
              <input
                type="checkbox"
                data-testid="ptp-reduced-motion"
                checked={isMotionOff}
                onChange={({ target }) => setStill(target.checked)}
              />
              Reduced motion
            </label>
          </div>
        </header>

        <section>
          <h2 className="ptp-title">
            Hero · 1864 × 860 (2× of 932 × 430)<span>{PREVIEW_PHASE_LABELS[heroPhase]}</span>
          </h2>
          <div className="ptp-table" data-testid="ptp-hero">
            <SampleTable phase={heroPhase} isMotionReduced={isMotionOff} />
          </div>
        </section>

        <section>
          <h2 className="ptp-title">
            All {phases} phases · 932 × 430 reference<span>{phases} phase artboards</span>
          </h2>
          <div className="ptp-grid">
            {PREVIEW_PHASE_ORDER.map((phase) => (
              <article key={phase} data-testid={`ptp-ref-${phase}`}>
                <h3>
                  {phase} <span>{PREVIEW_PHASE_LABELS[phase]}</span>
                </h3>
                <div className="ptp-table">
                  <SampleTable phase={phase} isMotionReduced={isMotionOff} />
                </div>
              </article>
            ))}
          </div>
        </section>
      </div>
    </div>
  )
}

function SampleTable({ phase, isMotionReduced: isMotionOff }: { phase: TABLE_PHASE; isMotionReduced: boolean }) {
  // A phase without a sample gives `undefined`, and then nothing is rendered. Its heading in the
  // grid remains, with an empty frame below it, and the other tables are not affected.
  const state = PHASE_SAMPLE_STATES.get(phase)
  return (
    state && (
      <DisplayOnlyContext value>
        <PlayTable state={state} on={NOOP_TABLE_HANDLERS} matchRecord={null} reducedMotion={isMotionOff} />
      </DisplayOnlyContext>
    )
  )
}
