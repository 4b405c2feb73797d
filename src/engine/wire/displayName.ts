/** The maximum length of a player's name, in the pages and at tables of the game server. */
export const DISPLAY_NAME_MAX_LENGTH = 30
