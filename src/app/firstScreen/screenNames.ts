/** What a built page can show before the application is there: two elements of its own, and a file for the lobby. */
export const LANDING_SCREEN = 'first-landing'
export const LOBBY_SCREEN = 'first-lobby'
export const SPLASH_SCREEN = 'first-splash'
