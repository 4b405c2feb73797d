const { VITE_SUPPORT_MAIL, VITE_PRESS_MAIL } = import.meta.env

/** Contact addresses of this deployment. The defaults end in ".example", so they never reach anybody by accident. */
export const SUPPORT_MAIL = VITE_SUPPORT_MAIL || 'support@velmora304.example'
export const PRESS_MAIL = VITE_PRESS_MAIL || 'press@velmora304.example'
export const DATA_DELETION_PAGE = '/data-deletion.html'
