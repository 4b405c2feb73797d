import { useEffect, useRef, useState } from 'react'
import { isNativeMicPlatform, openNativeMicSettings } from './micPermission'
import type { VoiceChat } from './useVoiceChat'
import { isVoicePromptSeen, markVoicePromptSeen } from './voiceSettings'

export type VoiceQuestion = 'enable' | 'blocked'

/** The way to one's own microphone: first a word about it, then the question, and help where it was refused. */
export function useVoiceEntry({ permission, requestMicPermission }: VoiceChat) {
  const [question, setQuestion] = useState<VoiceQuestion | null>(null)
  const isAnswered = useRef(false)
  const tapsSinceRefusal = useRef(0)

  useEffect(() => {
    if (permission === 'granted') tapsSinceRefusal.current = 0
  }, [permission])

  return {
    question,
    enter(): void {
      if (permission === 'denied') {
        tapsSinceRefusal.current += 1
        if (tapsSinceRefusal.current === 1) {
          void requestMicPermission()
          return
        }
        // Whoever comes back from the settings is asked again.
        tapsSinceRefusal.current = 0
        if (isNativeMicPlatform()) void openNativeMicSettings()
        else setQuestion('blocked')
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
