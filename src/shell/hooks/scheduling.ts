export const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** Resolves when the browser is idle, or after `withinMs` at the latest. */
export const whenIdle = (withinMs?: number) =>
  new Promise<unknown>((resolve) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(resolve, { timeout: withinMs })
    else setTimeout(resolve, 50)
  })
