import { type ReactNode, useId } from 'react'
import { Chip } from '../../shell/controls/Card'
import '../../shell/controls/layout.css'

/** Props that all setting rows share. */
export type SettingsRowBasics = {
  name: ReactNode
  desc?: ReactNode
  disabled?: boolean
  /** Whether the setting is only planned. The row then has a "Soon" label, and its control is disabled. */
  comingSoon?: boolean
  testId?: string
}

/** Attributes that connect a control with its row, for tests and for screen readers. */
export type RowControlAttributes = {
  'data-testid': string
  'aria-label'?: string
  'aria-labelledby'?: string
  'aria-describedby'?: string
  disabled: boolean
}

type SettingsRowProps = SettingsRowBasics & {
  control?: ReactNode | ((controlAttributes: RowControlAttributes) => ReactNode)
  /** Prefix of the control's test id if the row has no test id. */
  controlTestId?: string
  /** True if the control has its own label. Screen readers then use the row's name as a description. */
  hasOwnLabel?: boolean
}

/** A setting: name and description on the left, control on the right. */
export function SettingsRow(props: SettingsRowProps) {
  const { name, desc, control, comingSoon = false, testId, controlTestId, hasOwnLabel } = props
  const nameId = useId()
  const disabled = props.disabled === true || comingSoon
  const label = typeof name === 'string' ? { 'aria-label': name } : { 'aria-labelledby': nameId }
  const controlAttributes = {
    'data-testid': `${testId ?? controlTestId ?? 'settings-row'}-control`,
    ...(hasOwnLabel ? { 'aria-describedby': nameId } : label),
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
      {control && (
        <div className="sp-row-control">{typeof control === 'function' ? control(controlAttributes) : control}</div>
      )}
    </div>
  )
}

/** Label for a planned feature. */
export const SoonPill = ({ label = 'Soon', testId = 'settings-soon-pill' }: { label?: string; testId?: string }) => (
  <Chip tone="gold" className="sp-soon-pill" data-testid={testId}>
    {label}
  </Chip>
)
