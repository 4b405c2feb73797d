/**
 * History state for a page that players read in the middle of something else, such as the terms while they sign up. Its
 * Back button returns to the page with the link.
 */
export const RETURNS_ON_BACK = 'returns-on-back'
