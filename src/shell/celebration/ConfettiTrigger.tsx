import { useEffect, useRef } from 'react'
import { type ConfettiOptions, fireConfetti } from './fireConfetti'
import { cancelAllConfetti } from './launchConfettiBurst'

const PAUSE_MS = 200

/** Fires confetti whenever `trigger` changes to a truthy value. Renders nothing. */
export function ConfettiTrigger({ trigger, ...options }: ConfettiOptions & { trigger: unknown }) {
  const latest = useRef(options)
  latest.current = options
  const firedAt = useRef(Number.NEGATIVE_INFINITY)

  useEffect(() => {
    if (!trigger || performance.now() - firedAt.current < PAUSE_MS) return
    firedAt.current = performance.now()
    return fireConfetti(latest.current)
  }, [trigger])

  useEffect(() => cancelAllConfetti, [])
  return null
}
