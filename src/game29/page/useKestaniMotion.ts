import { useEffect } from 'react'
import type { MotionSwitch } from '../../lobby/settingsPage/SoundSettings'
import { motionPreference, setReducedMotion } from '../../shell/motion/motionPreference'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { kestaniPrefs } from '../prefs/kestaniPrefs'

/**
 * Returns the switch for reduced motion at the table of Kestani 29. The game and the application have separate
 * settings. The table respects both, and the switch changes both.
 */
export function useKestaniMotion(): MotionSwitch {
  const appSetting = useLocalRecord(motionPreference)
  const gameSetting = useLocalRecord(kestaniPrefs)
  useEffect(() => {
    const apply = () => setReducedMotion(motionPreference.read().reduced || kestaniPrefs.read().reduceMotion)
    apply()
    const unsubscribes = [motionPreference.subscribe(apply), kestaniPrefs.subscribe(apply)]
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe()
      setReducedMotion(motionPreference.read().reduced)
    }
  }, [])
  return {
    isReduced: appSetting.reduced || gameSetting.reduceMotion,
    onChange(reduced) {
      kestaniPrefs.update((prefs) => ({ ...prefs, reduceMotion: reduced }))
      motionPreference.write({ reduced })
    },
  }
}
