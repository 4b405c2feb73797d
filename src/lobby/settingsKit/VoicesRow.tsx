import { voicePrefs } from '../../shell/audio/voicePrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { ToggleRow } from './ToggleRow'

/** The switch for voice chat. Only 304 has it, but the settings of 29 also contain the device's sound settings. */
export function VoicesRow({ testId }: { testId: string }) {
  const { voicesOn } = useLocalRecord(voicePrefs)
  return (
    <ToggleRow
      testId={testId}
      name="Friends' voices"
      desc="Voice chat at private tables of 304"
      checked={voicesOn}
      onChange={(voicesOn) => voicePrefs.write({ voicesOn })}
    />
  )
}
