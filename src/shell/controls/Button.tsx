import type { ComponentProps } from 'react'
import { Link } from '../history/Link'
import { Spinner } from './Spinner'
import './controls.css'

export type ButtonLook = {
  /** Gold leads on, and stands once on a screen; green is an equal choice; quiet is everything else. */
  tone?: 'gold' | 'green' | 'quiet' | 'danger'
  size?: 'small'
}

const classOf = (own?: string) => (own ? `v-button ${own}` : 'v-button')

type ButtonProps = ComponentProps<'button'> &
  ButtonLook & { /** Works on it: cannot be pressed again. */ busy?: boolean }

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

/** A way to another page of the application that looks like a button. */
export function ButtonLink({ tone = 'quiet', size, className, ...rest }: ComponentProps<typeof Link> & ButtonLook) {
  return <Link {...rest} className={classOf(className)} data-tone={tone} data-size={size} />
}
