/** The elements in which a built page brings along what it can show before the application is there. */
export const LANDING_SCREEN = 'first-landing'
export const LOBBY_SCREEN = 'first-lobby'
export const SPLASH_SCREEN = 'first-splash'
