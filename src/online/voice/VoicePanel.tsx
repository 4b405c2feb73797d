/*
 * Brings together the voice state, the talk button, the space bar and the dialog about microphone
 * access. The button and the space bar both receive the same `talk` function, while the button and
 * the automatic start both receive `entry.enter`, which may set a question that opens the dialog.
 * The status text, the button state and the path badge are derived again on each render from the
 * `voice` object.
 */
import { Button } from '../../shell/controls/Button'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { useStageFlag } from '../../table/stage/stageFlags'
import { useRunOnce } from '../socket/useRunOnce'
import { useMicrophoneAccess } from './useMicrophoneAccess'
import { usePushToTalkKey } from './usePushToTalkKey'
import { useTalkButton } from './useTalkButton'
import type { VoiceChat } from './useVoiceChat'
import { voiceButtonState } from './voiceRules'
import { VOICE_SEATS } from './voiceSettings'
import { voiceStatusLabel } from './voiceStatusLabel'
import './VoicePanel.css'

interface VoicePanelProps {
  voice: VoiceChat
  /**
   * With 0, the status leaves out the number of peers.
   */
  otherSeatCount: number
  /** Requests microphone access at once, without a tap. */
  opensAtOnce: boolean
  /** Ends the voice chat for the whole table. Set for the host only. */
  onHostDisableVoice?: () => void
}

/**
 * Created once for the module, because a component type created during rendering would be mounted
 * anew each time. The dynamic import keeps the dialog's code out of the initial load.
 */
const VOICE_DIALOG = lazyComponent(() => import('../table/lazyParts').then((m) => m.VoiceDialog))

/**
 * Names for the two states in which "Hold to talk" would mislead. The keys must match the states
 * that are compared in `aria-label` below.
 */
const BUTTON_NAMES = { blocked: 'Voice unavailable', transmitting: 'Talking — release to stop' }

/** The push-to-talk button, with a text that says who is listening. */
export function VoicePanel({ voice, otherSeatCount, opensAtOnce, onHostDisableVoice }: VoicePanelProps) {
  const { isAllowed, isDisabledByHost, permission, isTransmitting, setPushToTalkActive: talk } = voice
  const entry = useMicrophoneAccess(voice)
  // A granted permission is not enough: if the host has disabled voice, this is false, which turns
  // off the space bar and hides the peer count, the path badge and the host's button.
  const isReady = isAllowed && !isDisabledByHost && permission === 'granted'
  usePushToTalkKey(isReady, talk)
  const talkButton = useTalkButton({ isReady, isTransmitting, talk, onEnter: entry.enter })
  // The permission is not part of the condition, because `entry.enter` itself decides between a
  // request, the settings and a dialog.
  useRunOnce(opensAtOnce && isAllowed && !isDisabledByHost, entry.enter)
  useStageFlag('voice', isAllowed)
  // Must stay below the hooks, because React needs the same hooks in the same order on each
  // render.
  if (!isAllowed) return null

  const peers = Object.values(voice.peerStatus)
  // The relay flag of a seat counts only while that seat is connected. One such seat is enough:
  // with one direct and one relayed call, the badge says "via relay".
  const isRelayed = VOICE_SEATS.some((seat) => voice.relayed[seat] && voice.peerStatus[seat] === 'connected')
  // With the statuses connected, connecting and connected, the count is 2 and the panel shows "2
  // peers".
  const connectedCount = peers.filter((status) => status === 'connected').length
  const status = voiceStatusLabel({ ...voice, connectedCount, otherSeatCount })
  // A single connecting peer sets `anyPeerConnecting`, even if the others are already connected.
  const buttonState = voiceButtonState({ ...voice, anyPeerConnecting: peers.includes('connecting') })
  return (
    <div ref={voice.levelTargetRef} className="voice-panel" data-testid="voice-panel" data-vc-layout="floating">
      <div className="v-note voice-status" data-testid="voice-status" data-tone={status.tone} aria-live="polite">
        <span>
          {status.text}
          {isReady && otherSeatCount > 0 && (
            <span className="voice-peers">{` · ${connectedCount} ${connectedCount === 1 ? 'peer' : 'peers'}`}</span>
          )}
        </span>
        {isReady && <ConnectionTypeBadge isRelayed={isRelayed} turnEnabled={voice.turnEnabled} />}
      </div>
      <div className="voice-controls">
        {isReady && onHostDisableVoice && (
          <Button size="small" data-testid="voice-host-disable" onClick={onHostDisableVoice}>
            Disable voice
          </Button>
        )}
        <button
          type="button"
          className="voice-ptt"
          data-testid="voice-ptt-button"
          data-vc-state={buttonState}
          data-talk-button=""
          aria-label={
            buttonState === 'blocked' || buttonState === 'transmitting' ? BUTTON_NAMES[buttonState] : 'Hold to talk'
          }
          aria-pressed={isTransmitting}
          disabled={isDisabledByHost}
          {...talkButton}
        >
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <rect x="9" y="3" width="6" height="11" rx="3" />
            <path d="M5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3M8.5 21h7" />
            {buttonState === 'blocked' && <path d="M4 4l16 16" />}
          </svg>
        </button>
      </div>
      {entry.question && (
        <LazyDialog
          code={VOICE_DIALOG}
          onDismiss={entry.close}
          props={{ question: entry.question, onEnable: entry.enable, onClose: entry.close }}
        />
      )}
    </div>
  )
}

/**
 * The text depends on `isRelayed` alone; `turnEnabled` only ends up in a data attribute. The `img`
 * role lets screen readers use the longer label instead of the visible text.
 */
function ConnectionTypeBadge({ isRelayed, turnEnabled }: { isRelayed: boolean; turnEnabled: boolean }) {
  return (
    <span
      role="img"
      className="voice-path"
      data-testid="voice-path-badge"
      data-turn-enabled={turnEnabled}
      aria-label={isRelayed ? 'Voice path: via relay' : 'Voice path: direct'}
      title={
        isRelayed
          ? 'A network blocks the direct path, so voice passes through a relay. It stays encrypted.'
          : 'Voice goes directly from device to device'
      }
    >
      {isRelayed ? 'via relay' : 'direct'}
    </span>
  )
}
