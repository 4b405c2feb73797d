import type { ComponentProps } from 'react'
import './controls.css'

type SwitchProps = Omit<ComponentProps<'button'>, 'onChange'> & {
  /** Accessible name, for a switch whose visible text is next to it. Alternative: `aria-labelledby`. */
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
