/*
 * Draws a setting row whose control is a button or a link, depending on the props. `ActionRow`
 * hands a `control` function to `SettingsRow`, which calls it with the test id, the accessibility
 * attributes and the final `disabled` state, which `comingSoon` also sets. `to` gives a link
 * inside the application, `href` a plain anchor, and neither gives a button.
 */
import { Button } from '../../shell/controls/Button'
import { Link } from '../../shell/history/Link'
import { type RowControlAttributes, SettingsRow, type SettingsRowBasics } from './SettingsRow'

type ActionRowProps = SettingsRowBasics & {
  actionLabel: string
  busy?: boolean
  busyLabel?: string
  /**
   * Path in the application. If `to` is set, `href` and `onAction` are ignored; if `href` is set, `onAction` is
   * ignored.
   */
  to?: string
  href?: string
  onAction?: () => void
  variant?: 'default' | 'primary' | 'danger'
}

const BUTTON_TONES = { default: 'quiet', primary: 'green', danger: 'danger' } as const

export function ActionRow(props: ActionRowProps) {
  const { actionLabel, busy, busyLabel = 'Working…', to, href, onAction, variant = 'default', ...row } = props
  const label = busy ? busyLabel : actionLabel

  // `disabled` is taken out of the attributes because an anchor does not support it. Links get
  // `aria-disabled` instead.
  const control = ({ disabled, ...controlAttributes }: RowControlAttributes) => {
    const sharedProps = {
      ...controlAttributes,
      'data-variant': variant,
      'aria-disabled': disabled || undefined,
    }
    const link = {
      ...sharedProps,
      className: 'v-button sp-action-btn',
      'data-tone': BUTTON_TONES[variant],
      'data-size': 'small',
    }
    if (to === undefined && href === undefined) {
      return (
        <Button
          {...sharedProps}
          className="sp-action-btn"
          tone={BUTTON_TONES[variant]}
          size="small"
          disabled={disabled}
          busy={busy}
          onClick={onAction}
        >
          {label}
        </Button>
      )
    }
    // An anchor without `href` leads nowhere. This check must come before both link cases, or a
    // disabled row could still be followed.
    if (disabled) return <a {...link}>{label}</a>
    if (to !== undefined) {
      return (
        <Link {...link} to={to}>
          {label}
        </Link>
      )
    }
    const linkTarget = href?.startsWith('mailto:') ? {} : { target: '_blank', rel: 'noopener noreferrer' }
    return (
      <a {...link} {...linkTarget} href={href}>
        {label}
      </a>
    )
  }

  return <SettingsRow {...row} controlTestId="settings-action" hasOwnLabel control={control} />
}
