import { useState } from 'react'
import { REFERRAL_COINS } from '../../economy/catalogues/prices'
import type { ReferralStats } from '../../economy/referral/referralProcedures'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { copyText } from '../../shell/device/copyText'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import {
  appInviteOrigin,
  appInviteSharePayload,
  appInviteUrl,
  sanitizeShareDisplayName,
} from '../../shell/sharing/appInvites'
import { type ShareOutcome, shareWithFallback } from '../../shell/sharing/shareWithFallback'
import { formatCount } from '../../shell/texts/numberTexts'
import './InviteCard.css'

const REFERRAL_REWARD_TEXT = formatCount(REFERRAL_COINS)
const REFERRAL_COPIED_MS = 2400
const REFERRAL_CODE_LENGTH = 8

type InviteStatus = { text: string; tone: 'neutral' | 'ok' | 'error' }

const COPY_FAILED_STATUS: InviteStatus = { text: 'Unable to copy invite — please try again.', tone: 'error' }
const SHARED_STATUS: InviteStatus = { text: 'Invite shared.', tone: 'ok' }
const SHARE_STATUS: Record<ShareOutcome, InviteStatus> = {
  'native-shared': SHARED_STATUS,
  'web-shared': SHARED_STATUS,
  copied: { text: 'Invite link copied.', tone: 'ok' },
  cancelled: { text: 'Share cancelled.', tone: 'neutral' },
  failed: COPY_FAILED_STATUS,
}

interface InviteCardProps {
  playerName: string
  /** `undefined` while loading. Without the code, an invitation would bring no coins. */
  referral: ReferralStats | null | undefined
}

/** Panel on the friends page with which the player invites people to the game. */
export function InviteCard({ playerName, referral }: InviteCardProps) {
  const [status, setStatus] = useState<InviteStatus>({ text: '', tone: 'neutral' })
  const name = sanitizeShareDisplayName(playerName)
  const code = referral?.referral_code.length === REFERRAL_CODE_LENGTH ? referral.referral_code : undefined
  // The preview of an invitation's link promises coins, so an invitation without a code links to the landing page.
  const payload = appInviteSharePayload(name, code && appInviteOrigin(), code)
  const isLoading = referral === undefined
  const isCopied = status.tone === 'ok' && status.text.startsWith('Invite copied')

  async function copyInvite() {
    setStatus((await copyText(payload.text)) ? { text: 'Invite copied to clipboard.', tone: 'ok' } : COPY_FAILED_STATUS)
  }

  return (
    <Panel scrolls data-testid="friends-invite-share-section">
      <header className="friends-column-head">
        <h3 className="v-heading">
          <i aria-hidden="true">✦</i>
          Invite &amp; Earn
        </h3>
        <p className="v-note">
          Invite a friend through WhatsApp, SMS, Instagram, Facebook, Messenger, Telegram, or any app
          {code || isLoading
            ? ` — when they create an account, you BOTH receive ${REFERRAL_REWARD_TEXT} Velmora Coins.`
            : '. Your invite code could not be loaded, so this invitation brings no coins.'}
        </p>
      </header>
      <div className="friends-invite-card">
        {referral && code && <ReferralCode code={code} referral={referral} onStatus={setStatus} />}
        {name !== sanitizeShareDisplayName('') && (
          <p className="v-note friends-handle" data-testid="friends-invite-handle">
            Add me: <strong translate="no">{name}</strong>
          </p>
        )}
        <div className="friends-share-ways">
          <Button
            tone="gold"
            busy={isLoading}
            aria-label="Invite friends to Velmora 304"
            data-testid="friends-invite-share-btn"
            onClick={async () => setStatus(SHARE_STATUS[await shareWithFallback(payload)])}
          >
            Invite Friends
          </Button>
          <Button
            disabled={isLoading}
            aria-label={isCopied ? 'Invite link copied to clipboard' : 'Copy Velmora 304 invite link'}
            data-testid="friends-invite-copy-btn"
            data-copied={isCopied}
            onClick={copyInvite}
          >
            {isCopied ? '✓ Copied' : 'Copy Invite Link'}
          </Button>
        </div>
        <p
          className="v-note friends-status"
          aria-live="polite"
          data-testid="friends-invite-status"
          data-tone={status.tone}
        >
          {status.text}
        </p>
      </div>
    </Panel>
  )
}

interface ReferralCodeProps {
  code: string
  referral: ReferralStats
  onStatus: (status: InviteStatus) => void
}

function ReferralCode({ code, referral, onStatus }: ReferralCodeProps) {
  const [isCopied, showCopied] = useTimedFlag(REFERRAL_COPIED_MS)
  const { total_invited: invited, total_coins_earned: earned } = referral

  const link = appInviteUrl(appInviteOrigin(), undefined, code)

  async function copyLink() {
    if (await copyText(link)) {
      showCopied()
      onStatus({ text: 'Your link is copied.', tone: 'ok' })
    } else onStatus({ text: 'Unable to copy your link — please try again.', tone: 'error' })
  }

  return (
    <div className="friends-referral" data-testid="friends-referral-hero">
      <h4>
        Invite a friend{' '}
        <Chip tone="gold" role="img" aria-label="Two thousand coin reward" data-testid="friends-referral-reward-badge">
          +{REFERRAL_REWARD_TEXT}
        </Chip>
      </h4>
      <p className="v-note">
        Share your link — when your friend creates an account, they get {REFERRAL_REWARD_TEXT} Coins as a welcome bonus
        and you get {REFERRAL_REWARD_TEXT} Coins as a thank-you.
      </p>
      <div className="v-row v-note friends-code" data-testid="friends-referral-code-row">
        <span>Your link</span>
        <strong className="v-line" data-testid="friends-referral-code-value">
          {link.replace(/^https?:\/\//, '')}
        </strong>
        <Button
          size="small"
          aria-label={isCopied ? 'Your link is copied' : 'Copy your link'}
          data-testid="friends-referral-code-copy"
          data-copied={isCopied}
          onClick={copyLink}
        >
          {isCopied ? '✓ Copied' : 'Copy'}
        </Button>
      </div>
      <p className="v-note friends-figures" data-testid="friends-referral-stats">
        <span>
          {formatCount(invited)} {invited === 1 ? 'friend' : 'friends'} joined
        </span>
        <span>{formatCount(earned)} coins earned</span>
        <span>Up to ten friends a day</span>
      </p>
    </div>
  )
}
