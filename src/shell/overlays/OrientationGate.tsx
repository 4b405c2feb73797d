import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { useMediaQuery } from '../hooks/useMediaQuery'
import { isAtOrBelow } from '../product/isAtOrBelow'
import { currentGameName, PRODUCTS } from '../product/product'
import { RotateDeviceIcon } from './RotateDeviceIcon'
import './OrientationGate.css'

export const PORTRAIT_PHONE_QUERY = '(max-width: 900px) and (orientation: portrait)'

/** Pages that read well upright; the last one holds the only way back into the phone app after signing in. */
const ORIENTATION_EXEMPT_PATHS = [
  ...Object.values(PRODUCTS).flatMap(({ routes }) => [
    routes.privacy,
    routes.terms,
    routes.noGambling,
    routes.rules,
    routes.about,
    routes.support,
  ]),
  '/auth/native-callback',
]
const HOME_PATHS = ['', ...Object.values(PRODUCTS).map(({ routes }) => routes.home)]

const isExempt = (path: string) => HOME_PATHS.includes(path) || isAtOrBelow(path, ORIENTATION_EXEMPT_PATHS)

/** Asks for a turn of the phone and covers everything meanwhile; the page beneath goes on. */
export function OrientationGate() {
  const upright = useMediaQuery(PORTRAIT_PHONE_QUERY)
  const { pathname } = useLocation()
  return upright && !isExempt(pathname) ? <RotatePrompt /> : null
}

function RotatePrompt() {
  // Dialogs lie above every stacking order; as a popover the prompt comes to lie above an open one, too.
  const prompt = useRef<HTMLDivElement>(null)
  useEffect(() => {
    prompt.current?.showPopover?.()
  }, [])

  return (
    <div
      ref={prompt}
      popover="manual"
      className="orientation-gate"
      role="alertdialog"
      aria-modal="true"
      aria-labelledby="orientation-gate-title"
      aria-describedby="orientation-gate-body"
      data-testid="orientation-gate"
    >
      <div className="orientation-gate-content">
        <RotateDeviceIcon />
        <div id="orientation-gate-title" className="orientation-gate-title">
          Rotate your device
        </div>
        <div id="orientation-gate-body" className="orientation-gate-body">
          {`${currentGameName()} plays best in landscape. Turn your phone sideways to continue.`}
        </div>
      </div>
    </div>
  )
}
