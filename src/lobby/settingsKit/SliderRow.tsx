/*
 * Draws a setting row with a range input and its formatted value. The parent owns `value`, and
 * `onChange` reports the new one as a number, although the browser supplies a string.
 */
import type { CSSProperties } from 'react'
import { SettingsRow, type SettingsRowBasics } from './SettingsRow'

type SliderRowProps = SettingsRowBasics & {
  value: number
  min?: number
  max?: number
  step?: number
  formatValue?: (value: number) => string
  onChange?: (value: number) => void
}

const formatPercent = (value: number) => `${value}%`

export function SliderRow(props: SliderRowProps) {
  const { value, min = 0, max = 100, step = 1, formatValue = formatPercent, onChange, ...row } = props
  // Share of the track to fill, for the style sheet: 3 between 1 and 5 gives (3 - 1) / 4, so 50%.
  // `|| 1` prevents a division by zero if `min` equals `max`.
  const fill: CSSProperties & { '--fill': string } = { '--fill': `${((value - min) / (max - min || 1)) * 100}%` }
  return (
    <SettingsRow
      {...row}
      controlTestId="settings-slider"
      control={(controlAttributes) => (
        <>
          <input
            {...controlAttributes}
            type="range"
            className="sp-slider"
            style={fill}
            aria-valuetext={formatValue(value)}
            {...{ min, max, step, value }}
            onChange={({ target }) => onChange?.(Number(target.value))}
          />
          <span className="sp-slider-val">{formatValue(value)}</span>
        </>
      )}
    />
  )
}
