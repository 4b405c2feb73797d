/*
 * Connects a `ToggleRow` to the stored voice preferences: a change is written to `voicePrefs`, and
 * `useLocalRecord` supplies the state that the switch shows.
 */
import { voicePrefs } from '../../shell/audio/voicePrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { ToggleRow } from './ToggleRow'

/** The switch for voice chat, which only 304 has. */
export function VoicesRow() {
  const { voicesOn } = useLocalRecord(voicePrefs)
  return (
    <ToggleRow
      testId="settings-sound-voices"
      name="Friends' voices"
      desc="Voice chat at private tables"
      checked={voicesOn}
      onChange={(voicesOn) => voicePrefs.write({ voicesOn })}
    />
  )
}
