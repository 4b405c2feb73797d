import { memo } from 'react'
import { RotateDeviceIcon } from '../../shell/overlays/RotateDeviceIcon'
import { currentGameName } from '../../shell/product/product'
import './RotatePrompt.css'

/** Covers the table on a phone in portrait orientation. A media query shows it. */
export const RotatePrompt = memo(function RotatePrompt() {
  return (
    <div className="rotate-prompt" role="alert" aria-live="polite">
      <RotateDeviceIcon />
      <h2 className="v-heading">ROTATE YOUR DEVICE</h2>
      <p>
        {currentGameName()} plays in landscape so the table fits four seats around the felt. Turn your phone sideways to
        begin.
      </p>
    </div>
  )
})
