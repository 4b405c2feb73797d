import type { ComponentProps } from 'react'
import './CloseButton.css'

type CloseButtonProps = ComponentProps<'button'> & {
  'aria-label': string
  /** Places the button at the end of a heading, without making the heading taller. */
  isInHeading?: boolean
}

/** A close button in the upper right corner of the element that contains it, unless the page's own styles move it. */
export const CloseButton = ({ className, isInHeading, ...rest }: CloseButtonProps) => (
  <button
    type="button"
    {...rest}
    className={className ? `v-close ${className}` : 'v-close'}
    data-in-row={isInHeading || undefined}
  >
    <svg viewBox="0 0 24 24" aria-hidden="true">
      <path d="m6 6 12 12M18 6 6 18" />
    </svg>
  </button>
)
