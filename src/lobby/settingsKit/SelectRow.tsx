/*
 * Draws a setting row with a native select. The parent owns `value`: a choice is only reported
 * through `onChange`, and the select follows when the parent passes the new value.
 */
import { SettingsRow, type SettingsRowBasics } from './SettingsRow'

type SelectRowProps<Value extends string> = SettingsRowBasics & {
  value: Value
  options: readonly { readonly value: Value; readonly label: string }[]
  onChange?: (value: Value) => void
}

export function SelectRow<Value extends string>({ value, options, onChange, ...row }: SelectRowProps<Value>) {
  return (
    <SettingsRow
      {...row}
      controlTestId="settings-select"
      control={(controlAttributes) => (
        <select
          {...controlAttributes}
          className="v-input sp-select"
          value={value}
          onChange={({ target }) => {
            // The browser reports a plain string. Finding its option gives back the typed `Value`
            // without a cast, and a string that matches no option is not reported.
            const selectedOption = options.find((option) => option.value === target.value)
            if (selectedOption) onChange?.(selectedOption.value)
          }}
        >
          {options.map((option) => (
            <option key={option.value} value={option.value}>
              {option.label}
            </option>
          ))}
        </select>
      )}
    />
  )
}
