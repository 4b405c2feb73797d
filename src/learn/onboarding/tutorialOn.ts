import { useEffect } from 'react'

let isOn = false

/** Whether somebody is in the middle of the first steps: then nothing from outside may lead them elsewhere. */
export const isTutorialOn = () => isOn

export function useTutorialOn(on: boolean) {
  useEffect(() => {
    isOn = on
    return () => {
      isOn = false
    }
  }, [on])
}
