import { type ComponentProps, useId } from 'react'
import './controls.css'

type FieldProps = ComponentProps<'input'> & {
  label: string
  /** The label is only heard; the place of the field tells it to the eye. */
  hideLabel?: boolean
  note?: string
  /** Takes the place of the note. */
  error?: string | null
}

/** One line to write in, with its label, a note, and what is wrong with it. */
export function Field({ label, hideLabel, note, error, className, id, ...rest }: FieldProps) {
  const ownId = useId()
  const fieldId = id ?? ownId
  const below = error || note
  return (
    <div className={className ? `v-field ${className}` : 'v-field'}>
      {!hideLabel && <label htmlFor={fieldId}>{label}</label>}
      <input
        {...rest}
        id={fieldId}
        className="v-input"
        aria-label={hideLabel ? label : undefined}
        aria-invalid={error ? true : undefined}
        aria-describedby={below ? `${fieldId}-note` : undefined}
      />
      {below && (
        <span
          id={`${fieldId}-note`}
          className="v-field-note"
          data-tone={error ? 'danger' : undefined}
          aria-live="polite"
        >
          {below}
        </span>
      )}
    </div>
  )
}
