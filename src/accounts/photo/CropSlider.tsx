/**
 * Draws a labelled range input controlled by the parent, which must pass the new value back after
 * onChange, where it arrives as a number.
 */
type CropSliderProps = {
  label: string
  min: number
  max: number
  step: number
  value: number
  disabled: boolean
  testId: string
  onChange: (value: number) => void
}

export function CropSlider({ label, testId, onChange, ...range }: CropSliderProps) {
  return (
    <label>
      {label}
      <input
        type="range"
        {...range}
        data-testid={testId}
        onChange={(event) => onChange(event.currentTarget.valueAsNumber)}
      />
    </label>
  )
}
