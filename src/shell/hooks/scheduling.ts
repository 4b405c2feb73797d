export const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** Resolves when the browser is idle, or after `withinMs` at the latest. */
export const whenIdle = (withinMs?: number) =>
  new Promise<unknown>((resolve) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(resolve, { timeout: withinMs })
    else setTimeout(resolve, 50)
  })

const DOWNLOAD_RETRY_MS = 2000

/** Repeats a download until it succeeds, for example because the connection is back. */
export const downloadWithRetries = <T>(download: () => Promise<T>): Promise<T> =>
  download().catch(async () => {
    await new Promise((resolve) => setTimeout(resolve, DOWNLOAD_RETRY_MS))
    return downloadWithRetries(download)
  })
