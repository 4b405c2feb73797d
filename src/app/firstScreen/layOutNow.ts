/**
 * Finds out where everything on the page stands, which the browser else does together with the next frame: styles, layout
 * and paint of a new page are one long piece of work for a slow phone.
 */
export const layOutNow = () => document.body.offsetHeight
