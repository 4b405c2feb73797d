import type { ComponentProps } from 'react'
import './controls.css'

type SwitchProps = Omit<ComponentProps<'button'>, 'onChange'> & {
  /** Heard, not seen: the words beside the switch tell it to the eye. Without it, name them with `aria-labelledby`. */
  label?: string
  checked: boolean
  onChange: (checked: boolean) => void
}

export function Switch({ label, checked, onChange, className, ...rest }: SwitchProps) {
  return (
    <button
      type="button"
      role="switch"
      {...rest}
      className={className ? `v-switch ${className}` : 'v-switch'}
      aria-checked={checked}
      aria-label={label}
      onClick={() => onChange(!checked)}
    />
  )
}
