/*
 * Shows what a private table looks like, together with its code and the ways to share it. The code
 * and `isOpen` come from the parent, and the copying and sharing, including their outcome, belong
 * to the `sharing` object. The seats and most of the rules line are fixed sample content.
 */
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { Portrait } from '../../shell/controls/Portrait'
import { FILL_WITH_BOTS_AFTER_MS } from '../room/hostPreferences'
import type { TableSharing } from './useTableSharing'

/**
 * Sample seats that do not follow who has really joined. `place` is the React key and must stay
 * unique. The name 'Waiting…' also marks a seat as free: the list compares it literally for
 * `data-taken`, so a changed spelling here has to be changed there too. The bot counts as taken.
 */
const SEATS = [
  { place: 'P1 · Team A', avatar: 'S', name: 'You', badge: 'HOST' },
  { place: 'P2 · Team B', avatar: '?', name: 'Waiting…' },
  { place: 'P3 · Team A', avatar: '?', name: 'Waiting…' },
  { place: 'P4 · Team B', avatar: '🤖', name: 'Bot L2', badge: 'FILLER' },
]

type PreviewPanelProps = {
  code: string
  /**
   * The flags in it switch the button labels to "Copied" and "Link copied". If copying fails, the
   * code is repeated in a sentence, from which the player can take it by hand.
   */
  sharing: TableSharing
  /** True once friends can join the table. */
  isOpen: boolean
}

/** A preview of the table, with buttons to invite friends. */
export function PreviewPanel({ code, sharing, isOpen }: PreviewPanelProps) {
  // `isOpen` changes only the explanations; the copy and share buttons work before the table is
  // open as well, which is why the texts say when the code becomes usable. The delay for the bots
  // is stored in milliseconds and shown in seconds, so 30000 would read "30s".
  return (
    <Panel className="private-table-preview" data-testid="private-table-preview-panel">
      <h2 className="v-eyebrow">LIVE PREVIEW</h2>
      <div className="private-table-code-box">
        <strong translate="no">{code}</strong>
        <p className="v-note">
          {isOpen ? 'Friends can join with it now.' : 'Friends can join with it once you press Create & Open.'}
        </p>
        <div className="v-ways">
          <Button size="small" onClick={sharing.copyCode}>
            {sharing.isCodeCopied ? '✓ Copied' : '⧉ Copy code'}
          </Button>
          <Button size="small" data-testid="private-table-share-link" onClick={sharing.share}>
            {sharing.isLinkCopied ? '✓ Link copied' : '🔗 Share (rolling out)'}
          </Button>
        </div>
        {sharing.hasCopyFailed && (
          <p className="v-note" role="status">
            Copying didn't work here. The code is <span translate="no">{code}</span>.
          </p>
        )}
      </div>
      <ul className="private-table-seats">
        {SEATS.map(({ place, avatar, name, badge }) => (
          <li key={place} className="v-row" data-taken={name !== 'Waiting…'}>
            <Portrait photo={null} letter={avatar} aria-hidden="true" />
            <div>
              <small>{place}</small>
              <span>{name}</span>
            </div>
            {badge && <Chip tone={badge === 'HOST' ? 'gold' : undefined}>{badge}</Chip>}
          </li>
        ))}
      </ul>
      <p className="v-note">
        <strong>Family Night</strong> · Best of 5 · L2 bots · Auto-fill in{' '}
        <strong>{FILL_WITH_BOTS_AFTER_MS / 1000}s</strong> if seats stay empty.
        <br />
        Share the code via WhatsApp, Telegram, or copy the join link.{!isOpen && ' It works once the table is open.'}
      </p>
      <div className="v-ways private-table-share-row">
        <Button size="small" data-testid="private-table-preview-whatsapp" onClick={sharing.shareToWhatsapp}>
          📱 WhatsApp
        </Button>
        <Button size="small" data-testid="private-table-preview-telegram" onClick={sharing.shareToTelegram}>
          ✈ Telegram
        </Button>
        <Button size="small" data-testid="private-table-preview-facebook" onClick={sharing.shareToFacebook}>
          ⓕ Facebook
        </Button>
      </div>
    </Panel>
  )
}
