/*
 * Draws a setting row with a switch. The parent owns `checked`: a click only requests the other
 * state through `onChange`.
 */
import { Switch } from '../../shell/controls/Switch'
import { SettingsRow, type SettingsRowBasics } from './SettingsRow'

type ToggleRowProps = SettingsRowBasics & { checked: boolean; onChange?: (checked: boolean) => void }

/**
 * `aria-label` is passed on as the `label` prop of `Switch`.
 */
export function ToggleRow({ checked, onChange, ...row }: ToggleRowProps) {
  return (
    <SettingsRow
      {...row}
      controlTestId="settings-toggle"
      control={({ 'aria-label': label, ...controlAttributes }) => (
        <Switch {...controlAttributes} label={label} checked={checked} onChange={(on) => onChange?.(on)} />
      )}
    />
  )
}
