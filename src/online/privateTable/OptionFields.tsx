/*
 * Form rows for the options of a table: a labelled select and a switch with a description. Both
 * are controlled, so the caller keeps the values and has to pass each change back in.
 */
import { useId } from 'react'
import { Chip } from '../../shell/controls/Card'
import { Switch } from '../../shell/controls/Switch'

/** Marks options that can be set but have no effect yet. */
export const ComingSoon = () => <Chip className="private-table-soon">Coming soon</Chip>

type SelectFieldProps<Value extends string> = {
  label: string
  /**
   * Maps each option's value to its visible text, so `{ a: 'First' }` gives an option that shows
   * "First" and reports "a".
   */
  choices: Record<string, string>
  value: Value
  /**
   * Gets a plain string, because that is what the DOM supplies. The caller has to narrow it to
   * `Value`.
   */
  onChange: (value: string) => void
  testId: string
}

export function SelectField<Value extends string>({
  label,
  choices,
  value,
  onChange,
  testId,
}: SelectFieldProps<Value>) {
  // Gives each field its own id, so that several fields on a page keep their labels apart.
  const id = useId()
  return (
    <div className="v-field">
      <label htmlFor={id}>{label}</label>
      <select
        id={id}
        className="v-input"
        value={value}
        data-testid={testId}
        onChange={({ target }) => onChange(target.value)}
      >
        {Object.entries(choices).map(([choice, text]) => (
          <option key={choice} value={choice}>
            {text}
          </option>
        ))}
      </select>
    </div>
  )
}

type SwitchRowProps = {
  name: string
  description: string
  checked: boolean
  onChange: (checked: boolean) => void
  /**
   * Adds the chip only; the switch can still be operated.
   */
  isComingSoon?: boolean
  testId?: string
}

export function SwitchRow({ name, description, checked, onChange, isComingSoon, testId }: SwitchRowProps) {
  return (
    <div className="private-table-switch-row">
      <div>
        <strong>{name}</strong>
        {isComingSoon && <ComingSoon />}
        <p className="v-note">{description}</p>
      </div>
      <Switch label={name} checked={checked} onChange={onChange} data-testid={testId} />
    </div>
  )
}
