/*
 * Copies or shares the code and link of a private table, and reports the outcome through states
 * that clear themselves. The text and URL are derived from the code on each render, so the
 * returned functions belong to the code of that render. Copying and `share` set timed flags, while
 * `invite` keeps a state and timer of its own, so the two kinds of feedback don't overwrite each
 * other.
 */
import { useEffect, useRef, useState } from 'react'
import { copyText } from '../../shell/device/copyText'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { facebookShareUrl, openInNewWindow, telegramShareUrl, whatsappShareUrl } from '../../shell/sharing/messengers'
import { shareWithFallback } from '../../shell/sharing/shareWithFallback'
import { privateTableInviteText, privateTableJoinUrl, privateTableSharePayload } from '../../shell/sharing/tableInvites'

const COPIED_MS = 1500
const FAILED_MS = 2500

export type InviteShareState = 'idle' | 'copied' | 'failed'
export type TableSharing = ReturnType<typeof useTableSharing>

/** Returns the functions that copy or share the room code, and whether they have worked. */
export function useTableSharing(code: string) {
  const [isCodeCopied, markCodeCopied] = useTimedFlag(COPIED_MS)
  const [isLinkCopied, markLinkCopied] = useTimedFlag(COPIED_MS)
  const [hasCopyFailed, markCopyFailed] = useTimedFlag(FAILED_MS)
  const [inviteState, setInviteState] = useState<InviteShareState>('idle')
  const inviteTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Without this, a reset could still fire after the component has gone.
  useEffect(() => () => clearTimeout(inviteTimer.current), [])

  const text = privateTableInviteText(code)
  const url = privateTableJoinUrl(code)

  return {
    isCodeCopied,
    isLinkCopied,
    hasCopyFailed,
    inviteState,
    async copyCode() {
      if (await copyText(code)) markCodeCopied()
      else markCopyFailed()
    },
    async copyLink() {
      if (await copyText(`${text} ${url}`)) markLinkCopied()
      else markCopyFailed()
    },
    async share() {
      const outcome = await shareWithFallback(privateTableSharePayload(code))
      if (outcome === 'copied') markLinkCopied()
      if (outcome === 'failed') markCopyFailed()
    },
    async invite() {
      const outcome = await shareWithFallback(privateTableSharePayload(code))
      // Any other outcome leaves the present state and its timer as they are.
      if (outcome !== 'copied' && outcome !== 'failed') return
      // A second copy 1000 ms after the first would otherwise be reset after only 500 ms, by the
      // first timer.
      clearTimeout(inviteTimer.current)
      setInviteState(outcome)
      inviteTimer.current = setTimeout(() => setInviteState('idle'), outcome === 'copied' ? COPIED_MS : FAILED_MS)
    },
    shareToWhatsapp: () => openInNewWindow(whatsappShareUrl(`${text} ${url}`)),
    shareToTelegram: () => openInNewWindow(telegramShareUrl(url, text)),
    shareToFacebook: () => openInNewWindow(facebookShareUrl(url)),
  }
}
