import { type ReactNode, useId } from 'react'
import { Chip } from '../../shell/controls/Card'
import '../../shell/controls/layout.css'

/** What all rows have in common. */
export type SettingsRowBasics = {
  name: ReactNode
  desc?: ReactNode
  disabled?: boolean
  /** Planned, and marked so: there is nothing to switch yet. */
  comingSoon?: boolean
  testId?: string
}

/** How the control of a row is found, and called by those who do not see the row. */
export type RowControlMarks = {
  'data-testid': string
  'aria-label'?: string
  'aria-labelledby'?: string
  'aria-describedby'?: string
  disabled: boolean
}

type SettingsRowProps = SettingsRowBasics & {
  control?: ReactNode | ((marks: RowControlMarks) => ReactNode)
  /** Begins the control's test id where the row has none of its own. */
  controlTestId?: string
  /** The control says itself what it does; the row's name only explains it. */
  isWorded?: boolean
}

/** One setting: what it is on the left, how to change it on the right. */
export function SettingsRow(props: SettingsRowProps) {
  const { name, desc, control, comingSoon = false, testId, controlTestId, isWorded } = props
  const nameId = useId()
  const disabled = props.disabled === true || comingSoon
  const label = typeof name === 'string' ? { 'aria-label': name } : { 'aria-labelledby': nameId }
  const marks = {
    'data-testid': `${testId ?? controlTestId ?? 'settings-row'}-control`,
    ...(isWorded ? { 'aria-describedby': nameId } : label),
    disabled,
  }
  return (
    <div
      className="v-row sp-row"
      data-disabled={disabled || undefined}
      data-testid={testId ?? `${controlTestId ?? 'settings'}-row`}
    >
      <div className="sp-row-text">
        <div className="sp-row-name">
          <span id={nameId}>{name}</span>
          {comingSoon && <SoonPill />}
        </div>
        {desc && <div className="v-note sp-row-desc">{desc}</div>}
      </div>
      {control && <div className="sp-row-control">{typeof control === 'function' ? control(marks) : control}</div>}
    </div>
  )
}

/** Marks what is planned and cannot be used yet. */
export const SoonPill = ({ label = 'Soon', testId = 'settings-soon-pill' }: { label?: string; testId?: string }) => (
  <Chip tone="gold" className="sp-soon-pill" data-testid={testId}>
    {label}
  </Chip>
)
