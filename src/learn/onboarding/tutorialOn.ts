import { useEffect } from 'react'

let isOn = false

/** Whether the onboarding is in progress. Invites and other external events must not navigate away then. */
export const isTutorialOn = () => isOn

export function useTutorialOn(on: boolean) {
  useEffect(() => {
    isOn = on
    return () => {
      isOn = false
    }
  }, [on])
}
