import { useEffect } from 'react'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** The table's sound switch. The setting is saved, so it also applies to the player's next tables. */
export function useTableSound() {
  const { soundOn: isSoundOn } = useLocalRecord(audioPrefs)
  useEffect(() => {
    try {
      getSfxEngine().setMuted(!isSoundOn)
    } catch {
      // The device does not support audio.
    }
  }, [isSoundOn])
  return { isSoundOn, toggleSound: () => void updateAudioPrefs({ soundOn: !isSoundOn }) }
}
