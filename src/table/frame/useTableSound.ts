import { useEffect } from 'react'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** The table's sound switch. It is stored for the next table and takes effect at once. */
export function useTableSound() {
  const { soundOn: isSoundOn } = useLocalRecord(audioPrefs)
  useEffect(() => {
    try {
      getSfxEngine().setMuted(!isSoundOn)
    } catch {
      // the device does not support audio
    }
  }, [isSoundOn])
  return { isSoundOn, toggleSound: () => void updateAudioPrefs({ soundOn: !isSoundOn }) }
}
