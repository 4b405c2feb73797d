import { useEffect } from 'react'
import type { MotionSwitch } from '../../lobby/settingsPage/SoundSettings'
import { motionPreference, stillPage } from '../../shell/motion/motionPreference'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { kestaniPrefs } from '../prefs/kestaniPrefs'

/**
 * Returns the switch for reduced motion at the table of 29. The game and the application have separate settings. The
 * table respects both, and the switch changes both.
 */
export function useKestaniMotion(): MotionSwitch {
  const page = useLocalRecord(motionPreference)
  const table = useLocalRecord(kestaniPrefs)
  useEffect(() => {
    const apply = () => stillPage(motionPreference.read().reduced || kestaniPrefs.read().reduceMotion)
    apply()
    const stops = [motionPreference.subscribe(apply), kestaniPrefs.subscribe(apply)]
    return () => {
      for (const stop of stops) stop()
      stillPage(motionPreference.read().reduced)
    }
  }, [])
  return {
    isReduced: page.reduced || table.reduceMotion,
    onChange(reduced) {
      kestaniPrefs.update((prefs) => ({ ...prefs, reduceMotion: reduced }))
      motionPreference.write({ reduced })
    },
  }
}
