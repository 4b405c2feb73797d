import { useEffect } from 'react'
import { switchMotionOff } from '../../shell/hooks/useMediaQuery'
import { motionPreference } from '../../shell/motion/motionPreference'
import { kestaniPrefs } from '../prefs/kestaniPrefs'

/** While the table of 29 is open, the wish for a still table counts beside that for still pages. */
export function useKestaniMotion(): void {
  useEffect(() => {
    const apply = () => switchMotionOff(motionPreference.read().reduced || kestaniPrefs.read().reduceMotion)
    apply()
    const stops = [motionPreference.subscribe(apply), kestaniPrefs.subscribe(apply)]
    return () => {
      for (const stop of stops) stop()
      switchMotionOff(motionPreference.read().reduced)
    }
  }, [])
}
