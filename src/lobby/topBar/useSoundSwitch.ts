import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { musicPrefs, updateMusicPrefs } from '../../shell/music/musicPrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** A single switch for sound effects and music. The switch is on only if both are on. */
export function useSoundSwitch() {
  const { soundOn } = useLocalRecord(audioPrefs)
  const { muted } = useLocalRecord(musicPrefs)
  const isOn = soundOn && !muted
  return {
    isOn,
    name: isOn ? 'Mute sound' : 'Unmute sound',
    toggle() {
      updateAudioPrefs({ soundOn: !isOn })
      updateMusicPrefs({ muted: isOn })
    },
  }
}
