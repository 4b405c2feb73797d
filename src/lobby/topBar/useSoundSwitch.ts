import { useState } from 'react'
import { getAudioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getMusicSettings, setMusicSettings } from '../../shell/music/musicPrefs'

/** A single switch for sound effects and music. "On" means that both are on. */
export function useSoundSwitch() {
  const [isOn, setOn] = useState(() => getAudioPrefs().soundOn && !getMusicSettings().muted)
  return {
    isOn,
    name: isOn ? 'Mute sound' : 'Unmute sound',
    toggle() {
      setOn(!isOn)
      updateAudioPrefs({ soundOn: !isOn })
      setMusicSettings({ muted: isOn })
    },
  }
}
