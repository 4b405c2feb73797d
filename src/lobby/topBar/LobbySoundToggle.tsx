import { SoundMutedIcon, SoundOnIcon } from '../../shell/icons/goldIcons'
import { useSoundSwitch } from './useSoundSwitch'

type LobbySoundToggleProps = {
  className?: string
  testId?: string
  /** Whether the icon has the label "Sound" or "Muted" on wide screens. */
  showsLabel?: boolean
}

export function LobbySoundToggle({
  className = 'lobby-tab icon-only',
  testId = 'lobby-tab-sound',
  showsLabel = true,
}: LobbySoundToggleProps) {
  const { isOn, name, toggle } = useSoundSwitch()
  const Icon = isOn ? SoundOnIcon : SoundMutedIcon
  return (
    <button
      type="button"
      className={className}
      title={name}
      aria-label={name}
      aria-pressed={!isOn}
      data-sound-on={isOn}
      data-testid={testId}
      onClick={toggle}
    >
      <Icon title="" />
      {showsLabel && <span>{isOn ? 'Sound' : 'Muted'}</span>}
    </button>
  )
}
