import { useState } from 'react'
import { getAudioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { SoundMutedIcon, SoundOnIcon } from '../../shell/icons/goldIcons'
import { getMusicSettings, setMusicSettings } from '../../shell/music/musicPrefs'

/** One switch for sound effects and music; "on" means both. */
export function LobbySoundToggle() {
  const [soundOn, setSoundOn] = useState(() => getAudioPrefs().soundOn && !getMusicSettings().muted)
  const Icon = soundOn ? SoundOnIcon : SoundMutedIcon
  const name = soundOn ? 'Mute sound' : 'Unmute sound'

  const toggle = () => {
    const next = !soundOn
    setSoundOn(next)
    updateAudioPrefs({ soundOn: next })
    setMusicSettings({ muted: !next })
  }
  return (
    <button
      type="button"
      className="lobby-tab icon-only"
      title={name}
      aria-label={name}
      aria-pressed={!soundOn}
      data-sound-on={soundOn}
      data-testid="lobby-tab-sound"
      onClick={toggle}
    >
      <Icon title="" />
      <span>{soundOn ? 'Sound' : 'Muted'}</span>
    </button>
  )
}
