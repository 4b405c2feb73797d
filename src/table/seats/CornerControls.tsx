/*
 * Renders a row of buttons for the table and, on demand, a tray of reactions and a reaction that
 * floats by. The component holds no state of its own: clicks go out through the handlers in `on`,
 * and the caller answers with new props, such as `reactionTrayOpen` or `soundOn`. Whether there
 * are reactions to choose from decides about the reaction button, the chat button and the tray
 * together.
 */
import type { FloatingReaction, ReactionChoice, TableHandlers } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import { ChatIcon, CrossIcon, GearIcon, SmileIcon, SpeakerIcon } from './cornerIcons'
import { ReactionTray } from './ReactionTray'
import './CornerControls.css'

interface CornerControlsProps {
  on: Pick<TableHandlers, 'onOpenSettings' | 'onTapEmote' | 'onOpenChat' | 'onToggleMute' | 'onExitToLobby'>
  soundOn?: boolean
  reactionTrayOpen?: boolean
  /**
   * An empty or missing list also hides the chat button, not just the reactions.
   */
  reactionGlyphs?: readonly ReactionChoice[]
  /**
   * Zero shows no badge, and counts above 9 appear as `9+`, so 12 becomes `9+`.
   */
  unreadChats?: number
  /**
   * Without this callback the tray stays hidden, even if `reactionTrayOpen` is true.
   */
  onSelectReaction?: (glyph: string) => void
  /**
   * The `id` serves as the React key, so a second reaction with the same glyph but a new id gets a
   * fresh element.
   */
  floatingReaction?: FloatingReaction | null
}

/** The round buttons in the top right corner. */
export const CornerControls = memoByContent(function CornerControls(props: CornerControlsProps) {
  // The defaults apply to undefined only. `floatingReaction` may also be `null`, which the truth
  // check in the markup covers.
  const {
    on,
    soundOn = true,
    reactionTrayOpen = false,
    reactionGlyphs = [],
    unreadChats = 0,
    onSelectReaction,
    floatingReaction,
  } = props
  const cx = useCx()
  const canReact = reactionGlyphs.length > 0
  // `aria-pressed` on the sound button stands for muted, so it is the opposite of `soundOn`, while
  // `data-sound-on` follows it directly.
  return (
    <div className={cx('pt-corner')}>
      <button
        type="button"
        className="corner-btn"
        data-testid="corner-settings"
        aria-label="Settings"
        title="Settings"
        onClick={on.onOpenSettings}
      >
        <GearIcon />
      </button>
      {canReact && (
        <button
          type="button"
          className={reactionTrayOpen ? 'corner-btn corner-btn--active' : 'corner-btn'}
          data-testid="corner-emoji"
          aria-label="Send a reaction"
          title="Send a reaction"
          aria-haspopup="menu"
          aria-expanded={reactionTrayOpen}
          onClick={on.onTapEmote}
        >
          <SmileIcon />
        </button>
      )}
      {canReact && (
        <button
          type="button"
          className="corner-btn"
          data-testid="corner-chat"
          aria-label="Open chat"
          title="Open chat"
          onClick={on.onOpenChat}
        >
          <ChatIcon />
          {unreadChats > 0 && (
            <span className="corner-btn__count" aria-hidden="true">
              {unreadChats > 9 ? '9+' : unreadChats}
            </span>
          )}
        </button>
      )}
      <button
        type="button"
        className={soundOn ? 'corner-btn' : 'corner-btn corner-btn--pressed'}
        data-testid="corner-mute"
        data-sound-on={soundOn ? 'true' : 'false'}
        aria-label={soundOn ? 'Mute sound' : 'Unmute sound'}
        title={soundOn ? 'Sound on — tap to mute' : 'Sound muted — tap to unmute'}
        aria-pressed={!soundOn}
        onClick={on.onToggleMute}
      >
        <SpeakerIcon on={soundOn} />
      </button>
      <button
        type="button"
        className="corner-btn corner-btn--exit"
        data-testid="corner-exit"
        aria-label="Exit"
        title="Exit to lobby"
        onClick={on.onExitToLobby}
      >
        <CrossIcon />
        <span className="corner-btn__way-out" aria-hidden="true">
          ‹ Lobby
        </span>
      </button>
      {reactionTrayOpen && canReact && onSelectReaction && (
        <ReactionTray reactions={reactionGlyphs} onSelect={onSelectReaction} />
      )}
      {floatingReaction && (
        <span
          key={floatingReaction.id}
          className="corner-reaction-burst"
          data-testid="corner-reaction-burst"
          data-glyph={floatingReaction.glyph}
          aria-live="polite"
        >
          {floatingReaction.glyph}
        </span>
      )}
    </div>
  )
})
