/*
 * Lists labelled values and, if `copyText` is set, offers a button that copies that text. A click
 * waits for the result of the copy and then raises one of two timed flags, which change the
 * button's text for a short time.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { copyText as copyToClipboard } from '../../shell/device/copyText'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import '../../shell/controls/layout.css'

type BuildInfoCardProps = {
  /**
   * `label` is also the React key, so it must be unique within a card.
   */
  entries: readonly { readonly label: string; readonly value: ReactNode; readonly valueTestId?: string }[]
  copyText?: string
  copyLabel?: string
  copiedLabel?: string
  copyTestId?: string
  testId?: string
}

const RESPONSE_TIMEOUT_MS = 1500

/** Shows the version details, with a button that copies them for a problem report. */
export function BuildInfoCard(props: BuildInfoCardProps) {
  // The imported function is called `copyToClipboard` here because this prop would otherwise hide
  // it.
  const { entries, copyText, copyLabel = '⧉ Copy', copiedLabel = '✓ Copied' } = props
  const { testId = 'settings-build-info-card', copyTestId = `${testId}-copy` } = props
  const [isCopied, showCopied] = useTimedFlag(RESPONSE_TIMEOUT_MS)
  // The two flags run independently and can overlap. The button's text checks `isCopied` first, so
  // a successful second try replaces the failure message at once.
  const [hasFailed, showCopyFailed] = useTimedFlag(RESPONSE_TIMEOUT_MS)
  return (
    <div className="v-row sp-build-card" data-testid={testId}>
      {entries.map(({ label, value, valueTestId }) => (
        <div key={label} className="sp-kv-row">
          <span>{label}</span>
          <code data-testid={valueTestId}>{value}</code>
        </div>
      ))}
      {copyText && (
        <Button
          size="small"
          className="sp-build-copy"
          aria-label={isCopied ? 'Copied' : props.copyLabel || 'Copy'}
          data-copied={isCopied}
          data-testid={copyTestId}
          onClick={async () => ((await copyToClipboard(copyText)) ? showCopied() : showCopyFailed())}
        >
          {isCopied ? copiedLabel : hasFailed ? "Couldn't copy" : copyLabel}
        </Button>
      )}
    </div>
  )
}
