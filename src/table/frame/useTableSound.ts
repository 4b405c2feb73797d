import { useEffect, useState } from 'react'
import { getAudioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'

/** The sound switch of a table: kept for the next one, heard at once. */
export function useTableSound() {
  const [isSoundOn, setSoundOn] = useState(() => getAudioPrefs().soundOn)
  useEffect(() => {
    try {
      getSfxEngine().setMuted(!isSoundOn)
    } catch {
      // a device without sound
    }
  }, [isSoundOn])
  const toggleSound = () => {
    setSoundOn(!isSoundOn)
    updateAudioPrefs({ soundOn: !isSoundOn })
  }
  return { isSoundOn, toggleSound }
}
