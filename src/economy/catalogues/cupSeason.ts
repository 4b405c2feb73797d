/** The end of the last cup in `tournaments/calendar/eventCalendar.ts`, for pages that do not load the calendar. */
export const LAST_CUP_ENDS_AT = '2026-06-29T22:00:00.000Z'

/** Returns true after the last cup. Texts then no longer invite players to cups. */
export const areCupsOver = (): boolean => Date.now() > Date.parse(LAST_CUP_ENDS_AT)
