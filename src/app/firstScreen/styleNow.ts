/**
 * Finds out how everything on the page looks, which the browser else does together with the next frame: styles, layout
 * and paint of a new page are one long piece of work for a slow phone.
 */
export const styleNow = () => getComputedStyle(document.body).color
