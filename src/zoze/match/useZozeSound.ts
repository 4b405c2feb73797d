import { useEffect } from 'react'
import { audioPrefs, loadAndApplyAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { readText } from '../../shell/storage/storage'

const SOUND_ON_KEY = 'sarvel:setting:sound-on'

/** While the table is open, the game's own sound setting overrides that of the app. */
export function useZozeSound(): void {
  useEffect(() => {
    const applyGameSetting = () => {
      const gameSetting = readText(SOUND_ON_KEY)
      if (gameSetting !== null) getSfxEngine().setMuted(gameSetting !== '1')
    }
    loadAndApplyAudioPrefs()
    applyGameSetting()
    // If a sound setting changes in another tab, this tab first applies the setting of the whole application. The
    // game's own setting is then applied again.
    const unsubscribe = audioPrefs.subscribe(applyGameSetting)
    return () => {
      unsubscribe()
      loadAndApplyAudioPrefs()
    }
  }, [])
}
