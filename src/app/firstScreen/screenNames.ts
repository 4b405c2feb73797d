/** What a built page can show before the application is there: two files, and an element of the page itself. */
export const LANDING_SCREEN = 'first-landing'
export const LOBBY_SCREEN = 'first-lobby'
export const SPLASH_SCREEN = 'first-splash'
