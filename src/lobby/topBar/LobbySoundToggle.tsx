import { SoundMutedIcon, SoundOnIcon } from '../../shell/icons/goldIcons'
import { useSoundSwitch } from './useSoundSwitch'

export function LobbySoundToggle() {
  const { isOn, name, toggle } = useSoundSwitch()
  const Icon = isOn ? SoundOnIcon : SoundMutedIcon
  return (
    <button
      type="button"
      className="lobby-tab icon-only"
      title={name}
      aria-label={name}
      aria-pressed={!isOn}
      data-sound-on={isOn}
      data-testid="lobby-tab-sound"
      onClick={toggle}
    >
      <Icon title="" />
      <span>{isOn ? 'Sound' : 'Muted'}</span>
    </button>
  )
}
