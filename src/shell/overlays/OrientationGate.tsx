/*
 * Covers the page with a modal dialog while the window matches the portrait query and the path is
 * not one of the portrait pages. The gate decides from the media query and the URL whether the
 * prompt is mounted, and mounting and unmounting drive the rest: effects mark the parent element
 * and put the dialog in the top layer, and their cleanups undo this. The prompt then chooses
 * between two texts, depending on whether turning the device would help. Both texts share one
 * layout, which supplies the ids that the dialog's ARIA attributes refer to.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { enterTopLayer, reopenIfClosedByBrowser } from '../controls/topLayer'
import { useCloseReason } from '../controls/useCloseReason'
import { isEmbeddedBrowser } from '../device/embeddedBrowser'
import { useMediaQuery } from '../hooks/useMediaQuery'
import { currentGameName } from '../product/product'
import { invitedTable, isPortraitPage, PORTRAIT_PHONE_QUERY, turnableDeviceQuery } from './portraitPages'
import { RotateDeviceIcon } from './RotateDeviceIcon'
import { WidenWindowIcon } from './WidenWindowIcon'
import './OrientationGate.css'

/** Asks the player to rotate the phone or to widen the window, and covers the page, which keeps running. */
export function OrientationGate() {
  const isPortrait = useMediaQuery(PORTRAIT_PHONE_QUERY)
  const { pathname, search } = useLocation()
  // At /lobby on a 412 by 915 screen the prompt is mounted; at /rules it is not. Turning the phone
  // unmounts it, so its effects start afresh the next time.
  return isPortrait && !isPortraitPage(pathname) ? <RotatePrompt table={invitedTable(pathname, search)} /> : null
}

function RotatePrompt({ table }: { table: string | undefined }) {
  // A modal dialog, so that taps do not reach the page below.
  const prompt = useRef<HTMLDialogElement>(null)
  const readCloseReason = useCloseReason()
  // A screen 412 pixels wide gives the query "all". One of 820 by 1180 requires a coarse pointer
  // and a window of at least 574 by 820.
  const isTurnable = useMediaQuery(turnableDeviceQuery())
  // A layout effect, so that the page is visible again in the frame in which the prompt disappears.
  useLayoutEffect(() => {
    // The element is kept in a constant because React may have cleared the ref when the cleanup
    // runs.
    const root = prompt.current?.parentElement
    root?.classList.add('is-behind-orientation-gate')
    return () => root?.classList.remove('is-behind-orientation-gate')
  }, [])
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
        // The default action of this event closes the dialog, which would uncover the page while
        // the window is still too narrow.
        event.preventDefault()
        // The page below the prompt is unusable in portrait orientation, so Back leaves that page.
        if (readCloseReason() === 'back') window.history.back()
      }}
      onClose={({ currentTarget }) => reopenIfClosedByBrowser(currentTarget)}
    >
      {isTurnable ? (
        <RotateText
          game={currentGameName()}
          table={table}
          explainsBrowser={table !== undefined || isEmbeddedBrowser()}
        />
      ) : (
        <WidenText game={currentGameName()} table={table} />
      )}
    </dialog>
  )
}

/**
 * The ids are fixed and must match the dialog's aria-labelledby and aria-describedby.
 */
function PromptText({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) {
  return (
    <div className="orientation-gate-content">
      {icon}
      <div id="orientation-gate-title" className="v-heading orientation-gate-title">
        {title}
      </div>
      <div id="orientation-gate-body">{children}</div>
    </div>
  )
}

/**
 * The table is undefined if the URL carries no invitation.
 */
type Destination = { game: string; table: string | undefined }

/**
 * A code such as "abc123" from the URL is shown as ABC123, and translate="no" keeps page
 * translators from altering it.
 */
export function RotateText({ game, table, explainsBrowser }: Destination & { explainsBrowser: boolean }) {
  return (
    <PromptText icon={<RotateDeviceIcon />} title="Rotate your device">
      {table === undefined ? (
        <p>{game} plays best in landscape. Turn your phone sideways to continue.</p>
      ) : (
        <p>
          A seat is waiting for you at the private table <b translate="no">{table.toUpperCase()}</b>. Turn your phone
          sideways to take your seat.
        </p>
      )}
      <p className="v-note">
        Does the picture not turn? Switch off your phone’s rotation lock.
        {explainsBrowser &&
          ' The browsers inside some messengers never turn. Open this page in your phone’s own browser: most messengers have “Open in browser” in the menu at the top.'}
      </p>
    </PromptText>
  )
}

function WidenText({ game, table }: Destination) {
  return (
    <PromptText icon={<WidenWindowIcon />} title="Widen this window">
      {table === undefined ? (
        <p>{game} needs a wider window. Make it wider to continue.</p>
      ) : (
        <p>
          A seat is waiting for you at the private table <b translate="no">{table.toUpperCase()}</b>. Make this window
          wider to take your seat.
        </p>
      )}
      <p className="v-note">Drag the edge of the window, or close the app beside it.</p>
    </PromptText>
  )
}
