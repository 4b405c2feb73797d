import { useEffect } from 'react'

let isOn = false

/** Whether the onboarding is in progress. Invites and similar events must not open another page meanwhile. */
export const isTutorialOn = () => isOn

export function useTutorialOn(on: boolean) {
  useEffect(() => {
    isOn = on
    return () => {
      isOn = false
    }
  }, [on])
}
