/*
 * Renders one dialog in two variants: an introduction to voice chat, or instructions for a blocked
 * microphone. The instructions differ again between the phone app and the browser, because the
 * permission is changed in different places. The component keeps no open state: its buttons and
 * the dismissal only call the callbacks, so the caller decides when it disappears.
 */
import { useId } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { isPhoneApp } from '../../shell/device/bridge'
import type { VoiceDialogKind } from './useMicrophoneAccess'
import './VoiceDialog.css'

interface VoiceDialogProps {
  /**
   * Any value other than 'blocked' shows the introduction, so a further kind would need its own
   * branch below.
   */
  question: VoiceDialogKind
  /**
   * Called only from the introduction. The blocked variant has a single button, which closes the
   * dialog.
   */
  onEnable: () => void
  /**
   * Declining, confirming the instructions and dismissing the dialog all end here, so the caller
   * cannot tell them apart by the call.
   */
  onClose: () => void
}

/** Explains the voice chat before the browser asks for microphone access. After a denial, explains how to allow it. */
export function VoiceDialog({ question, onEnable, onClose }: VoiceDialogProps) {
  // The three body paragraphs share one id. This works because exactly one of them is rendered at
  // a time.
  const id = useId()
  const isBlocked = question === 'blocked'
  const isApp = isPhoneApp()
  return (
    <Dialog
      onDismiss={onClose}
      labelledBy={`${id}-title`}
      describedBy={`${id}-body`}
      testId={isBlocked ? 'voice-denied-hint' : 'voice-pre-prompt'}
    >
      <div className="v-sheet voice-dialog">
        <h2 id={`${id}-title`}>
          {isBlocked ? (isApp ? 'Mic not allowed' : 'Mic blocked by browser') : 'Talk to your friends'}
        </h2>
        {isBlocked && isApp ? (
          <p id={`${id}-body`}>
            Open your phone’s settings, choose this app and its permissions, and allow the <strong>microphone</strong>.
            Then return here and tap the gold mic again.
          </p>
        ) : isBlocked ? (
          <p id={`${id}-body`}>
            The mic permission is currently blocked for this site. Open your browser's site settings (the lock or camera
            icon in the address bar) and switch the microphone to <strong>Allow</strong>, then return here and tap the
            gold mic again. Voice chat is <strong>private</strong> — encrypted, never recorded.
          </p>
        ) : (
          <p id={`${id}-body`}>
            Voice chat is <strong>private</strong> — encrypted between players, never recorded. Hold the gold mic button
            to talk; release to stop. You can mute friends anytime in the table’s settings.
          </p>
        )}
        <div className="v-ways">
          {isBlocked ? (
            <Button tone="gold" data-testid="voice-denied-hint-ok" onClick={onClose}>
              Got it
            </Button>
          ) : (
            <>
              <Button data-testid="voice-pre-prompt-decline" onClick={onClose}>
                Not now
              </Button>
              <Button tone="gold" data-testid="voice-pre-prompt-enable" onClick={onEnable}>
                Enable voice
              </Button>
            </>
          )}
        </div>
      </div>
    </Dialog>
  )
}
