/*
 * Renders the given tiles as buttons in a navigation landmark and passes the `opens` view of a
 * pressed tile to `onOpen`, without any state of its own.
 */
import type { AdsConsoleView, AdsTile } from './adsTiles'
import '../../shell/controls/controls.css'
import '../../shell/controls/layout.css'
import './AdsStatusStrip.css'

type AdsStatusStripProps = { tiles: readonly AdsTile[]; onOpen: (view: AdsConsoleView) => void }

/**
 * The parent decides which view is shown. A tile without a tone gets no `data-tone` attribute,
 * since React omits undefined ones.
 */
export const AdsStatusStrip = ({ tiles, onOpen }: AdsStatusStripProps) => (
  <nav className="ads-strip" aria-label="Ad serving at a glance" data-testid="fa-status-strip">
    {tiles.map(({ testId, label, value, valueTestId, sub, tone, opens }) => (
      <button
        key={testId}
        type="button"
        className="v-card"
        data-lifts
        data-tone={tone}
        onClick={() => onOpen(opens)}
        data-testid={testId}
      >
        <span className="v-note">{label}</span>
        <strong data-testid={valueTestId}>{value}</strong>
        <small className="v-note v-line">{sub}</small>
      </button>
    ))}
  </nav>
)
