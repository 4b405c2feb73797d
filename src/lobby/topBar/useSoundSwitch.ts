import { useState } from 'react'
import { getAudioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getMusicSettings, setMusicSettings } from '../../shell/music/musicPrefs'

/** One switch for sound effects and music; "on" means both. */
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
