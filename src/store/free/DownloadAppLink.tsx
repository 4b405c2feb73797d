import type { MouseEvent } from 'react'
import { useToast } from '../../shell/controls/Toast'
import { PlayIcon } from './buttonIcons'

const APP_FILE = '/releases/velmora304-release-latest.aab'

/**
 * Checks whether the app can be downloaded. Some servers respond to a missing file with an HTML page, which a phone
 * would save as the app.
 */
async function isAppServed(): Promise<boolean> {
  try {
    const { ok, headers } = await fetch(APP_FILE, { method: 'HEAD', cache: 'no-store' })
    return ok && !headers.get('content-type')?.startsWith('text/')
  } catch {
    return false
  }
}

/** Download link for the Android app, if the deployment contains it. */
export function DownloadAppLink({ testId }: { testId: string }) {
  const [toast, showToast] = useToast(`${testId}-toast`, 5000)
  async function openDownload(event: MouseEvent) {
    event.preventDefault()
    if (await isAppServed()) window.location.assign(APP_FILE)
    else showToast("The Android app can't be downloaded here yet.")
  }
  return (
    <>
      <a
        className="v-button watch-cta"
        data-tone="gold"
        data-size="small"
        href={APP_FILE}
        title="Get the Android app"
        aria-label="Get the Velmora 304 Android app to watch and earn"
        data-testid={testId}
        onClick={openDownload}
      >
        <PlayIcon />
        Get the app
      </a>
      {toast}
    </>
  )
}
