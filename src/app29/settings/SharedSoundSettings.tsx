/*
 * Renders the rows for sound, haptics and music from two separate records, `audioPrefs` and
 * `musicPrefs`, each with its own update function. Each handler passes on just the field that its
 * row controls. Switching sound or music off disables the matching slider but does not change the
 * volume, so the old level is there when it is switched on again.
 */
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { SliderRow } from '../../lobby/settingsKit/SliderRow'
import { ToggleRow } from '../../lobby/settingsKit/ToggleRow'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { canVibrate, vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { DEFAULT_MUSIC_VOLUME, musicPrefs, updateMusicPrefs } from '../../shell/music/musicPrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'

/**
 * Rounding hides floating-point remainders: 0.55 * 100 is 55.00000000000001 and shows as "55%".
 */
const formatPercent = (volume: number) => `${Math.round(volume * 100)}%`

/**
 * Volumes are fractions from 0 to 1; percentages exist only in the displayed text. A step of 0.05
 * gives 21 positions, 0% and 100% included.
 */
const VOLUME_RANGE = { min: 0, max: 1, step: 0.05, formatValue: formatPercent }

/** Settings for sound, haptics and music, which all games on this device share. */
export function SharedSoundSettings() {
  const sound = useLocalRecord(audioPrefs)
  // This record stores `muted`, the reverse of what the switch shows, so the row negates it both
  // when reading and when writing: switching on sends `muted: false`.
  const music = useLocalRecord(musicPrefs)
  return (
    <SettingsSection
      title="Sound & Haptics"
      description="Card-deal cues, trick-collect cascade, trump-reveal sting, and the ambient Zarimel soundtrack."
      testId="kestani29-settings-sound"
    >
      <ToggleRow
        testId="kestani29-toggle-sound"
        name="Sound effects"
        desc="Card flips, trick-collect cascade, bid chimes."
        checked={sound.soundOn}
        onChange={(soundOn) => updateAudioPrefs({ soundOn })}
      />
      <SliderRow
        {...VOLUME_RANGE}
        testId="kestani29-slider-sound-volume"
        name="Sound volume"
        desc="Headroom is left so loud cues don't clip."
        value={sound.soundVolume}
        disabled={!sound.soundOn}
        onChange={(soundVolume) => updateAudioPrefs({ soundVolume })}
      />
      <ToggleRow
        testId="kestani29-toggle-haptics"
        name="Haptics"
        desc={`Subtle vibration on bid placement + trick capture (${canVibrate() ? 'mobile only' : 'not on this device'}).`}
        checked={sound.hapticsOn}
        onChange={(hapticsOn) => {
          updateAudioPrefs({ hapticsOn })
          // Called after the setting has been passed on, and for switching off as well as on.
          vibrateOnTap()
        }}
      />
      <ToggleRow
        testId="kestani29-toggle-music"
        name="Music"
        desc="Zarimel ambient soundtrack."
        checked={!music.muted}
        onChange={(on) => updateMusicPrefs({ muted: !on })}
      />
      <SliderRow
        {...VOLUME_RANGE}
        testId="kestani29-slider-music-volume"
        name="Music volume"
        desc={`Defaults to ${formatPercent(DEFAULT_MUSIC_VOLUME)}.`}
        value={music.volume}
        disabled={music.muted}
        onChange={(volume) => updateMusicPrefs({ volume })}
      />
    </SettingsSection>
  )
}
