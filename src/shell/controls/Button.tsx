import type { ComponentProps } from 'react'
import { Link } from '../history/Link'
import { Spinner } from './Spinner'
import './controls.css'

export type ButtonVariant = {
  /**
   * "gold" is the main action, at most one on a screen; "green" is one of several equal choices; "danger" deletes or
   * ends something; "quiet" is everything else.
   */
  tone?: 'gold' | 'green' | 'quiet' | 'danger'
  size?: 'small'
}

const classOf = (ownClass?: string) => (ownClass ? `v-button ${ownClass}` : 'v-button')

type ButtonProps = ComponentProps<'button'> &
  ButtonVariant & { /** Shows a spinner and disables the button. */ busy?: boolean }

export function Button({ tone = 'quiet', size, busy, className, disabled, children, ...rest }: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      className={classOf(className)}
      data-tone={tone}
      data-size={size}
      aria-busy={busy || undefined}
      disabled={disabled || busy}
    >
      {busy && <Spinner />}
      {children}
    </button>
  )
}

/** A link to another page of the application, styled as a button. */
export function ButtonLink({ tone = 'quiet', size, className, ...rest }: ComponentProps<typeof Link> & ButtonVariant) {
  return <Link {...rest} className={classOf(className)} data-tone={tone} data-size={size} />
}
