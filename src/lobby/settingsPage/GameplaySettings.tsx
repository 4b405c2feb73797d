import { useLocalRecord } from '../../shell/storage/localRecord'
import { MatchPacingSelector } from '../pacing/MatchPacingSelector'
import { SelectRow } from '../settingsKit/SelectRow'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { ToggleRow } from '../settingsKit/ToggleRow'
import { tableHintSettings } from '../tableHintSettings'
import { LegalHighlightRow } from './LegalHighlightRow'

const TRUMP_MODES = [
  { value: 'closed', label: 'Closed (hidden)' },
  { value: 'open', label: 'Open' },
  { value: 'ask', label: 'Always ask me' },
]
const ANIMATION_SPEEDS = [
  { value: 'slow', label: 'Slow (cinematic)' },
  { value: 'normal', label: 'Normal' },
  { value: 'fast', label: 'Fast' },
  { value: 'instant', label: 'Instant' },
]

export function GameplaySettings() {
  const { cardHint } = useLocalRecord(tableHintSettings)
  return (
    <div className="settings-main">
      <SettingsSection
        id="gameplay"
        title="GAMEPLAY"
        description="How the game behaves at the table."
        bannerTestId="settings-section-banner"
      >
        <LegalHighlightRow />
        <ToggleRow
          testId="settings-gameplay-hint"
          name="Card hint suggestion"
          desc={
            <>
              <span>Recommend the strongest legal play</span> <span>· in practice matches</span>
            </>
          }
          checked={cardHint}
          onChange={(on) => tableHintSettings.update((hintSettings) => ({ ...hintSettings, cardHint: on }))}
        />
        <SelectRow
          testId="settings-gameplay-trump"
          name="Default trump mode"
          desc="When you win the bid, prefer this"
          value="closed"
          options={TRUMP_MODES}
          comingSoon
        />
        <SelectRow
          testId="settings-gameplay-anim"
          name="Animation speed"
          desc="Card deal, fly, and trick collect"
          value="normal"
          options={ANIMATION_SPEEDS}
          comingSoon
        />
        <MatchPacingSelector />
      </SettingsSection>
    </div>
  )
}
