/** Names of the prerendered screens: elements in the HTML page, and a separate file for the lobby. */
export const LANDING_SCREEN = 'first-landing'
export const LOBBY_SCREEN = 'first-lobby'
export const SPLASH_SCREEN = 'first-splash'
