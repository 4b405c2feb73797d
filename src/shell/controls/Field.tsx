import { type ComponentProps, useId } from 'react'
import './controls.css'

type FieldProps = ComponentProps<'input'> & {
  label: string
  /** Hides the label visually; screen readers still read it. */
  hideLabel?: boolean
  note?: string
  /** Shown instead of the note. */
  error?: string | null
}

/** A single-line text field with a label and a note or an error message. */
export function Field({ label, hideLabel, note, error, className, id, ...rest }: FieldProps) {
  const ownId = useId()
  const fieldId = id ?? ownId
  const message = error || note
  return (
    <div className={className ? `v-field ${className}` : 'v-field'}>
      {!hideLabel && <label htmlFor={fieldId}>{label}</label>}
      <input
        {...rest}
        id={fieldId}
        className="v-input"
        aria-label={hideLabel ? label : undefined}
        aria-invalid={error ? true : undefined}
        aria-describedby={message ? `${fieldId}-note` : undefined}
      />
      {message && (
        <span
          id={`${fieldId}-note`}
          className="v-field-note"
          data-tone={error ? 'danger' : undefined}
          aria-live="polite"
        >
          {message}
        </span>
      )}
    </div>
  )
}
