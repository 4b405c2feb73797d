import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { enterTopLayer } from '../controls/topLayer'
import { useCloseReason } from '../controls/useCloseReason'
import { isEmbeddedBrowser } from '../device/embeddedBrowser'
import { useMediaQuery } from '../hooks/useMediaQuery'
import { isAtOrBelow } from '../product/isAtOrBelow'
import { currentGameName, PRODUCTS } from '../product/product'
import { RotateDeviceIcon } from './RotateDeviceIcon'
import './OrientationGate.css'

export const PORTRAIT_PHONE_QUERY = '(max-width: 900px) and (orientation: portrait)'

/**
 * Pages that can be used in portrait orientation: rules, legal and help texts, and the page that returns the player to
 * the phone app after signing in.
 */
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

/** Returns the code of the private table to which the URL invites the player. */
function invitedTable(pathname: string, search: string): string | undefined {
  const [, codeInPath] = /^\/(?:r|private-room)\/(\w+)/.exec(pathname) ?? []
  return codeInPath ?? new URLSearchParams(search).get('join') ?? undefined
}

/** Asks the player to rotate the phone and covers the page, which keeps running. */
export function OrientationGate() {
  const isPortrait = useMediaQuery(PORTRAIT_PHONE_QUERY)
  const { pathname, search } = useLocation()
  return isPortrait && !isExempt(pathname) ? <RotatePrompt table={invitedTable(pathname, search)} /> : null
}

function RotatePrompt({ table }: { table: string | undefined }) {
  // A modal dialog, so that taps do not reach the page below.
  const prompt = useRef<HTMLDialogElement>(null)
  const readCloseReason = useCloseReason()
  useEffect(() => (prompt.current ? enterTopLayer(prompt.current) : undefined), [])

  return (
    <dialog
      ref={prompt}
      className="orientation-gate"
      role="alertdialog"
      aria-modal="true"
      aria-labelledby="orientation-gate-title"
      aria-describedby="orientation-gate-body"
      data-testid="orientation-gate"
      onCancel={(event) => {
        event.preventDefault()
        // The page below the prompt is unusable in portrait orientation, so Back leaves that page.
        if (readCloseReason() === 'back') window.history.back()
      }}
      onClose={({ currentTarget }) => {
        // Opens the prompt again: browsers close it on a second Escape, even if `cancel` was prevented.
        if (currentTarget.isConnected && !currentTarget.open) currentTarget.showModal()
      }}
    >
      <div className="orientation-gate-content">
        <RotateDeviceIcon />
        <div id="orientation-gate-title" className="v-heading orientation-gate-title">
          Rotate your device
        </div>
        <div id="orientation-gate-body">
          {table === undefined ? (
            <p>{currentGameName()} plays best in landscape. Turn your phone sideways to continue.</p>
          ) : (
            <p>
              A seat is waiting for you at the private table <b translate="no">{table.toUpperCase()}</b>. Turn your
              phone sideways to take your seat.
            </p>
          )}
          <p className="v-note">
            Does the picture not turn? Switch off your phone’s rotation lock.
            {(table !== undefined || isEmbeddedBrowser()) &&
              ' The browsers inside some messengers never turn. Open this page in your phone’s own browser: most messengers have “Open in browser” in the menu at the top.'}
          </p>
        </div>
      </div>
    </dialog>
  )
}
