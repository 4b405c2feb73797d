import { useEffect } from 'react'
import { audioPrefs, loadAndApplyAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { readText } from '../../shell/storage/storage'

const SOUND_ON_KEY = 'sarvel:setting:sound-on'

/** This game's own sound switch, where one is set, goes before the application's while its table is open. */
export function useZozeSound(): void {
  useEffect(() => {
    const applyOwnSwitch = () => {
      const own = readText(SOUND_ON_KEY)
      if (own !== null) getSfxEngine().setMuted(own !== '1')
    }
    loadAndApplyAudioPrefs()
    applyOwnSwitch()
    // A change in another tab applies the application's switch first.
    const unsubscribe = audioPrefs.subscribe(applyOwnSwitch)
    return () => {
      unsubscribe()
      loadAndApplyAudioPrefs()
    }
  }, [])
}
