import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { canVibrate, vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { useMediaQuery } from '../../shell/hooks/useMediaQuery'
import { motionPreference } from '../../shell/motion/motionPreference'
import { musicPrefs, updateMusicPrefs } from '../../shell/music/musicPrefs'
import { currentGameName, PRODUCTS } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { SliderRow } from '../settingsKit/SliderRow'
import { ToggleRow } from '../settingsKit/ToggleRow'
import { VoicesRow } from '../settingsKit/VoicesRow'

const toPercent = (volume: number) => Math.round(volume * 100)

export interface MotionSwitch {
  isReduced: boolean
  onChange: (isReduced: boolean) => void
}

function useMotionPreference(): MotionSwitch {
  const { reduced } = useLocalRecord(motionPreference)
  return { isReduced: reduced, onChange: (reduced) => motionPreference.write({ reduced }) }
}

interface SoundSettingsProps {
  /** The "reduced motion" switch of a game that has its own setting. If not set, only the app's setting is changed. */
  motion?: MotionSwitch
  /** False hides the music settings, for a game without music. */
  hasMusic?: boolean
  /** Lists the sound effects of the game. */
  soundText?: string
  /** Tells when the game vibrates. */
  hapticsText?: string
}

export function SoundSettings({
  motion,
  hasMusic = true,
  soundText = 'Card flicks, bid bell, trick wins',
  hapticsText = 'Vibration on bids, card play',
}: SoundSettingsProps) {
  const sound = useLocalRecord(audioPrefs)
  const music = useLocalRecord(musicPrefs)
  const preference = useMotionPreference()
  const { isReduced, onChange } = motion ?? preference
  const deviceReducesMotion = useMediaQuery('(prefers-reduced-motion: reduce)')

  return (
    <div className="settings-main">
      <SettingsSection
        id="sound"
        title="SOUND & HAPTICS"
        description="Audio and vibration feedback during play."
        bannerTestId="settings-section-banner"
      >
        <ToggleRow
          testId="settings-sound-sfx"
          name="Sound effects"
          desc={soundText}
          checked={sound.soundOn}
          onChange={(soundOn) => updateAudioPrefs({ soundOn })}
        />
        <SliderRow
          testId="settings-sound-volume"
          name="Volume"
          desc="Master sound level"
          value={toPercent(sound.soundVolume)}
          onChange={(percent) => updateAudioPrefs({ soundVolume: percent / 100 })}
        />
        {currentGameName() === PRODUCTS.velmora304.name && <VoicesRow />}
        {hasMusic && (
          <>
            <ToggleRow
              testId="music-toggle"
              name="Music"
              desc="Premium background score on lobby, table, and tournaments"
              checked={!music.muted}
              onChange={(on) => updateMusicPrefs({ muted: !on })}
            />
            <SliderRow
              testId="music-volume"
              name="Music volume"
              desc="Restrained by default; never loud"
              value={toPercent(music.volume)}
              onChange={(percent) => updateMusicPrefs({ volume: percent / 100 })}
            />
          </>
        )}
        <ToggleRow
          testId="settings-sound-haptics"
          name="Haptics (mobile)"
          desc={canVibrate() ? hapticsText : `${hapticsText} — not on this device`}
          checked={sound.hapticsOn}
          onChange={(hapticsOn) => {
            updateAudioPrefs({ hapticsOn })
            vibrateOnTap()
          }}
        />
        <ToggleRow
          testId="settings-sound-reduced-motion"
          name="Reduced motion"
          desc={
            deviceReducesMotion
              ? 'Your device asks for reduced motion already'
              : 'Disables flying-card animations (system pref overrides)'
          }
          checked={isReduced || deviceReducesMotion}
          disabled={deviceReducesMotion}
          onChange={onChange}
        />
      </SettingsSection>
    </div>
  )
}
