/*
 * Renders a row of share buttons for one product. The product id selects the name, the pitch and
 * the link, and from these a table of buttons is built on each render. A click first counts the
 * channel and then runs the action of its entry. Sharing and copying are asynchronous and may
 * raise one of two timed flags, which change the copy button; the messenger entries just open a
 * window.
 */
import { trackFriendInvite } from '../../shell/analytics/marketingEvents'
import { Button } from '../../shell/controls/Button'
import { copyText } from '../../shell/device/copyText'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { PRODUCTS, type ProductId } from '../../shell/product/product'
import { facebookShareUrl, openInNewWindow, telegramShareUrl, whatsappShareUrl } from '../../shell/sharing/messengers'
import { SHARE_TITLES } from '../../shell/sharing/shareTitles'
import { shareWithFallback } from '../../shell/sharing/shareWithFallback'
import { siblingAppPitch, siblingAppUrl } from '../../shell/sharing/siblingApps'
import './AppInviteShareRow.css'

type AppInviteShareRowProps = {
  variant?: 'row' | 'compact'
  /** Text above the buttons. An empty string hides the heading. */
  heading?: string
  /**
   * Also the prefix for the ids of the heading and the buttons, as in 'app-invite-share-row-copy',
   * so two rows on one page need different values.
   */
  testId?: string
  /** The product that the invitation links to. */
  gameId?: ProductId
}

/** Five buttons to share an invitation to the game. */
export function AppInviteShareRow({
  variant = 'row',
  heading = 'Invite a friend',
  testId = 'app-invite-share-row',
  gameId = 'velmora304',
}: AppInviteShareRowProps) {
  // Drives the face, the accessible name and data-copied of the copy button, whichever button
  // caused the copying.
  const [isCopied, showCopied] = useTimedFlag(1500)
  const [hasFailed, showRefused] = useTimedFlag(1500)
  const { name: game } = PRODUCTS[gameId]
  const text = siblingAppPitch(gameId)
  const url = siblingAppUrl(gameId)

  async function share() {
    const outcome = await shareWithFallback({ title: SHARE_TITLES[gameId], text, url })
    // A copy made as the fallback of the native button is also reported on the copy button.
    // Outcomes other than these two leave the row as it is.
    if (outcome === 'copied') showCopied()
    if (outcome === 'failed') showRefused()
  }

  async function copy() {
    // Only the pitch is passed, not url, so a link reaches the clipboard only if the pitch
    // contains it. The same holds for WhatsApp.
    if (await copyText(text)) showCopied()
    else showRefused()
  }

  // Both flags can be up after two quick clicks with different results; success is tested first
  // and wins.
  const copyContent = isCopied ? ['✓', 'Copied'] : hasFailed ? ['!', 'Not copied'] : ['🔗', 'Copy']

  const buttons = [
    { id: 'native', face: ['📤', 'Share'], name: `Share ${game} (native)`, channel: 'share_sheet', onPress: share },
    {
      id: 'copy',
      face: copyContent,
      name: isCopied ? 'Invite link copied' : `Copy ${game} invite link`,
      channel: 'copy_link',
      onPress: copy,
    },
    {
      id: 'whatsapp',
      face: ['📱', 'WhatsApp'],
      name: `Share ${game} on WhatsApp`,
      channel: 'whatsapp',
      onPress: () => openInNewWindow(whatsappShareUrl(text)),
    },
    {
      id: 'telegram',
      face: ['✈', 'Telegram'],
      name: `Share ${game} on Telegram`,
      channel: 'share_sheet',
      onPress: () => openInNewWindow(telegramShareUrl(url, text)),
    },
    {
      id: 'facebook',
      face: ['ⓕ', 'Facebook'],
      name: `Share ${game} on Facebook`,
      channel: 'facebook',
      // Takes the link alone, so the pitch is not part of this share.
      onPress: () => openInNewWindow(facebookShareUrl(url)),
    },
  ]

  return (
    <div className="app-invite" data-testid={testId} data-variant={variant}>
      {heading && (
        <h3 className="v-heading app-invite-heading" data-testid={`${testId}-heading`}>
          {heading}
        </h3>
      )}
      <ul>
        {buttons.map(({ id, face: [icon, label], name, channel, onPress }) => (
          <li key={id}>
            <Button
              size={variant === 'compact' ? 'small' : undefined}
              aria-label={name}
              data-testid={`${testId}-${id}`}
              data-copied={id === 'copy' ? isCopied : undefined}
              onClick={() => {
                // Counted before the action runs, so the figures are attempts and include shares
                // that fail or are cancelled.
                trackFriendInvite(channel)
                // Started within the click itself, with no await before it, because browsers tie
                // new windows and the share sheet to a user action.
                void onPress()
              }}
            >
              <span aria-hidden="true">{icon}</span> {label}
            </Button>
          </li>
        ))}
      </ul>
    </div>
  )
}
