import type { ComponentProps } from 'react'
import './FloatingField.css'

type FloatingFieldProps = Omit<ComponentProps<'input'>, 'placeholder' | 'onChange'> & {
  label: string
  testId: string
  onText: (text: string) => void
}

/** A text field whose label is inside the field and moves up when there is text. */
export function FloatingField({ label, testId, onText, ...input }: FloatingFieldProps) {
  return (
    <label className="floating-field">
      <input {...input} placeholder=" " data-testid={testId} onChange={(event) => onText(event.target.value)} />
      <span>{label}</span>
    </label>
  )
}
