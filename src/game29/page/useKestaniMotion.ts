import { useEffect } from 'react'
import type { MotionSwitch } from '../../lobby/settingsPage/SoundSettings'
import { motionPreference, setReducedMotion } from '../../shell/motion/motionPreference'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { kestaniPrefs } from '../prefs/kestaniPrefs'

/**
 * The switch for reduced motion in Kestani 29. The game has a setting of its own, but also respects that of the
 * application. Only switching it off therefore changes both.
 */
export function useKestaniMotionSwitch(): MotionSwitch {
  const appSetting = useLocalRecord(motionPreference)
  const gameSetting = useLocalRecord(kestaniPrefs)
  return {
    isReduced: appSetting.reduced || gameSetting.reduceMotion,
    onChange(reduceMotion) {
      kestaniPrefs.update((prefs) => ({ ...prefs, reduceMotion }))
      if (!reduceMotion) motionPreference.write({ reduced: false })
    },
  }
}

/** Applies the setting while the table of Kestani 29 is open, and returns its switch. */
export function useKestaniMotion(): MotionSwitch {
  useEffect(() => {
    const apply = () => setReducedMotion(motionPreference.read().reduced || kestaniPrefs.read().reduceMotion)
    apply()
    const unsubscribes = [motionPreference.subscribe(apply), kestaniPrefs.subscribe(apply)]
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe()
      setReducedMotion(motionPreference.read().reduced)
    }
  }, [])
  return useKestaniMotionSwitch()
}
