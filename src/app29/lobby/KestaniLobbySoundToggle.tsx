import { useSoundSwitch } from '../../lobby/topBar/useSoundSwitch'
import { SoundMutedIcon, SoundOnIcon } from '../../shell/icons/goldIcons'
import './KestaniLobbySoundToggle.css'

export function KestaniLobbySoundToggle() {
  const { isOn, name, toggle } = useSoundSwitch()
  const Icon = isOn ? SoundOnIcon : SoundMutedIcon
  return (
    <button
      type="button"
      className="k29-topbar-sound"
      title={name}
      aria-label={name}
      aria-pressed={!isOn}
      data-sound-on={isOn}
      data-testid="kestani29-lobby-sound"
      onClick={toggle}
    >
      <Icon title="" />
    </button>
  )
}
