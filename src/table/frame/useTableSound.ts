import { useEffect } from 'react'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** The sound switch of a table: kept for the next one, heard at once. */
export function useTableSound() {
  const { soundOn: isSoundOn } = useLocalRecord(audioPrefs)
  useEffect(() => {
    try {
      getSfxEngine().setMuted(!isSoundOn)
    } catch {
      // a device without sound
    }
  }, [isSoundOn])
  return { isSoundOn, toggleSound: () => void updateAudioPrefs({ soundOn: !isSoundOn }) }
}
