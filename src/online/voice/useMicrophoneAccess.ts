import { useEffect, useRef, useState } from 'react'
import { openNativeMicSettings } from './micPermission'
import type { VoiceChat } from './useVoiceChat'
import { isVoicePromptSeen, markVoicePromptSeen } from './voiceSettings'

export type VoiceDialogKind = 'enable' | 'blocked'

/**
 * Guides the player to microphone access: first an explanation, then the browser's prompt. If access was denied, the
 * phone app opens the phone's settings. Browsers cannot do that, nor can some versions of the app: they show
 * instructions instead.
 */
export function useMicrophoneAccess({ permission, requestMicPermission }: VoiceChat) {
  const [question, setQuestion] = useState<VoiceDialogKind | null>(null)
  const isAnswered = useRef(false)
  const tapsSinceDenial = useRef(0)

  useEffect(() => {
    if (permission === 'granted') tapsSinceDenial.current = 0
  }, [permission])

  return {
    question,
    enter(): void {
      if (permission === 'denied') {
        tapsSinceDenial.current += 1
        if (tapsSinceDenial.current === 1) {
          void requestMicPermission()
          return
        }
        // The player may have changed the settings, so the next tap requests access again.
        tapsSinceDenial.current = 0
        void openNativeMicSettings().then((result) => {
          if (result === 'unavailable') setQuestion('blocked')
        })
      } else if (isAnswered.current || isVoicePromptSeen()) void requestMicPermission()
      else setQuestion('enable')
    },
    enable(): void {
      markVoicePromptSeen()
      isAnswered.current = true
      setQuestion(null)
      void requestMicPermission()
    },
    close(): void {
      if (question === 'enable') isAnswered.current = true
      setQuestion(null)
    },
  }
}
