import { useEffect } from 'react'
import { audioPrefs, loadAndApplyAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { readText } from '../../shell/storage/storage'

const SOUND_ON_KEY = 'sarvel:setting:sound-on'

/** While the table is open, the game's own sound setting overrides that of the app. */
export function useZozeSound(): void {
  useEffect(() => {
    const applyOwnSwitch = () => {
      const own = readText(SOUND_ON_KEY)
      if (own !== null) getSfxEngine().setMuted(own !== '1')
    }
    loadAndApplyAudioPrefs()
    applyOwnSwitch()
    // A change in another tab first applies the application's own sound setting. The game's setting is then applied
    // again.
    const unsubscribe = audioPrefs.subscribe(applyOwnSwitch)
    return () => {
      unsubscribe()
      loadAndApplyAudioPrefs()
    }
  }, [])
}
