import { useLocalRecord } from '../../shell/storage/localRecord'
import { ToggleRow } from '../settingsKit/ToggleRow'
import { tableHintSettings } from '../tableHintSettings'

export function LegalHighlightRow() {
  const { legalHighlight } = useLocalRecord(tableHintSettings)
  return (
    <ToggleRow
      testId="settings-gameplay-legal"
      name="Show legal cards highlight"
      desc="Glow legal cards during your turn"
      checked={legalHighlight}
      onChange={(on) => tableHintSettings.update((hintSettings) => ({ ...hintSettings, legalHighlight: on }))}
    />
  )
}
