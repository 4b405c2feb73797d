/**
 * Names of the prerendered screens. The HTML page contains those that are small or on the landing page; the others are
 * separate files.
 */
export const LANDING_SCREEN = 'first-landing'
export const SPLASH_SCREEN = 'first-splash'
export const KESTANI_SPLASH_SCREEN = 'first-kestani-splash'
export const COOKIE_BANNER = 'first-cookie-banner'
export const ROTATE_SCREEN = 'first-rotate'
export const ROTATE_TO_TABLE_SCREEN = 'first-rotate-to-table'
export const LOBBY_SCREEN = 'first-lobby'
export const WELCOME_SCREEN = 'first-welcome'
export const INVITATION_SCREEN = 'first-invitation'
export const KESTANI_LANDING_SCREEN = 'first-kestani-landing'

/** Texts in the prerendered screens that depend on the URL. */
export const TABLE_CODE_PLACEHOLDER = '{TABLE}'
export const GAME_NAME_PLACEHOLDER = '{GAME}'
