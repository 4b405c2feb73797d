/*
 * Compact versions of the sharing buttons, for use without the full preview. Both components take
 * the same kind of `sharing` object as `PreviewPanel`, call its actions on a click and read the
 * outcome from its flags, without state of their own.
 */
import { Button } from '../../shell/controls/Button'
import type { TableSharing } from './useTableSharing'

/**
 * Keyed by `sharing.inviteState`, so a new invite state needs a text here.
 */
const INVITE_TEXTS = { idle: '📤 Invite', copied: '✓ Copied', failed: 'Try again' }

/**
 * `isCreated` replaces the hint about "Create & Open" with the invite button, so no invitation is
 * sent from here before the table exists.
 */
type CodeChipProps = { code: string; sharing: TableSharing; isCreated: boolean }

/** Shows the room code on screens that are too small for the preview. */
export function CodeChip({ code, sharing, isCreated }: CodeChipProps) {
  // On the copy button, success takes precedence over failure: the tick is shown whenever
  // `isCodeCopied` is true, and "Try again" only without it.
  return (
    <div className="private-table-code-chip" data-testid="private-table-code-chip">
      <div>
        <span className="v-note">Code</span>
        <strong translate="no">{code}</strong>
        {!isCreated && <p className="v-note">Friends can join after Create &amp; Open.</p>}
      </div>
      <Button
        size="small"
        aria-label="Copy table code"
        data-testid="private-table-code-chip-copy"
        onClick={sharing.copyCode}
      >
        {sharing.isCodeCopied ? '✓' : sharing.hasCopyFailed ? 'Try again' : '⧉ Copy'}
      </Button>
      {isCreated && (
        <Button
          size="small"
          aria-label="Share private table invite"
          data-testid="private-table-code-chip-invite"
          data-share-state={sharing.inviteState}
          onClick={sharing.invite}
        >
          {INVITE_TEXTS[sharing.inviteState]}
        </Button>
      )}
    </div>
  )
}

export function CompactShareRow({ sharing }: { sharing: TableSharing }) {
  // Rebuilt on each render, so that the link button follows `isLinkCopied`. The `id` is both the
  // React key and the end of the test id: `copy-link` becomes `private-table-share-copy-link`.
  // `label` is the name that screen readers announce, and it stays the same when the visible text
  // changes to "✓ Link".
  const actions = [
    { id: 'native', text: '📤 Share', label: 'Share invite (native)', go: sharing.share },
    {
      id: 'copy-link',
      text: sharing.isLinkCopied ? '✓ Link' : '🔗 Link',
      label: 'Copy invite link',
      go: sharing.copyLink,
    },
    { id: 'whatsapp', text: '📱 WhatsApp', label: 'Share to WhatsApp', go: sharing.shareToWhatsapp },
    { id: 'telegram', text: '✈ Telegram', label: 'Share to Telegram', go: sharing.shareToTelegram },
    { id: 'facebook', text: 'ⓕ Facebook', label: 'Share to Facebook', go: sharing.shareToFacebook },
  ]
  return (
    <div className="v-ways private-table-share-row" data-testid="private-table-share-compact">
      {actions.map(({ id, text, label, go }) => (
        <Button key={id} size="small" aria-label={label} data-testid={`private-table-share-${id}`} onClick={go}>
          {text}
        </Button>
      ))}
    </div>
  )
}
