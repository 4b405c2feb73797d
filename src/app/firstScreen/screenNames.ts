/**
 * Names of the prerendered screens. The HTML page contains the landing and splash screens; the lobby is a separate
 * file.
 */
export const LANDING_SCREEN = 'first-landing'
export const LOBBY_SCREEN = 'first-lobby'
export const SPLASH_SCREEN = 'first-splash'
