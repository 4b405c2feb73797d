export const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** When the browser has nothing better to do, or at the latest after `withinMs`. */
export const quietMoment = (withinMs?: number) =>
  new Promise<unknown>((resolve) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(resolve, { timeout: withinMs })
    else setTimeout(resolve, 50)
  })
