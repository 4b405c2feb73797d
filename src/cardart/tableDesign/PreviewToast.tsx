/*
 * Shows a short message with an icon in front; warn changes the icon and the data-warn attribute.
 */
import './PreviewToast.css'

interface PreviewToastProps {
  text: string
  warn?: boolean
  className?: string
}

export function PreviewToast({ text, warn = false, className = '' }: PreviewToastProps) {
  return (
    <span className={`vp-toast ${className}`} data-testid="v304-toast" data-warn={warn}>
      <i>{warn ? '⚡' : '!'}</i>
      {text}
    </span>
  )
}
