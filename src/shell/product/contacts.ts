const { VITE_SUPPORT_MAIL, VITE_PRESS_MAIL } = import.meta.env

/** Where people reach those who run this deployment; until it names its own, addresses that lead nowhere by design. */
export const SUPPORT_MAIL = VITE_SUPPORT_MAIL || 'support@velmora304.example'
export const PRESS_MAIL = VITE_PRESS_MAIL || 'press@velmora304.example'
export const DATA_DELETION_PAGE = '/data-deletion.html'
