import type { LocalMatchSettings } from '../src/table/match/localMatchGame'

/** Each team has one lifeline left, so the next hand decides the match. */
export const LAST_HAND_SETTINGS = { handNumber: 9, lifelines: { A: 1, B: 1 } }

/**
 * Runs in the page before any other script: sets up a player who has completed the onboarding and answered the cookie
 * notice. `match` contains settings for matches on the device. A whole match takes half an hour; a small `clockScale`
 * shortens all delays. The cards are always the same.
 */
export function returningPlayer(match?: Partial<LocalMatchSettings>) {
  if (match) window.__v304_matchSettings = { seed: 1, ...match }
  // Each player of the device has a record of their own, also after a sign-out.
  for (const keySuffix of ['', '~1', '~2', '~3'])
    localStorage.setItem(`velmora304.onboarding.v1${keySuffix}`, '{"completed":true}')
  localStorage.setItem('velmora304.firstMatchCoach.v1', '{"shownCount":3}')
  localStorage.setItem('velmora304:consent:v1', '{"version":1,"analytics":false,"marketing":false}')
  localStorage.setItem('velmora304:install:dismissed', String(Date.now()))
  // The player has read the patch notes and claimed today's bonus, so the lobby opens without dialogs.
  localStorage.setItem('velmora304.patchNotesSeen.v1', '1.6.7')
  // Sounds are off, because composing the music and sending silence to the speakers takes much processor time.
  localStorage.setItem('velmora304.music.prefs.v1', '{"muted":true,"volume":0.3}')
  localStorage.setItem('velmora304.audio.prefs.v1', '{"soundOn":false}')
  const today = new Date()
  const date = [today.getFullYear(), today.getMonth() + 1, today.getDate()]
  const lastClaimDay = date.map((number) => String(number).padStart(2, '0')).join('-')
  localStorage.setItem('velmora304.dailyStreak.v1', JSON.stringify({ lastClaimDay, streakDay: 1 }))
  sessionStorage.setItem('velmora304.bootSplashShown.v1', '1')
}
