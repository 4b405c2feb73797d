const EXTENSIONS = ['.mp3', '.m4a', '.ogg', '.wav']
const PROBE_TIMEOUT_MS = 2500
const POOL_SIZE = 3

/** Checks whether a URL can be played by loading it in an audio element. Used if `fetch` cannot request the URL. */
function canPlay(url: string): Promise<boolean> {
  return new Promise((resolve) => {
    const testElement = new Audio()
    const finish = (found: boolean) => {
      clearTimeout(timer)
      testElement.oncanplaythrough = testElement.onerror = null
      testElement.removeAttribute('src')
      resolve(found)
    }
    const timer = setTimeout(finish, PROBE_TIMEOUT_MS, false)
    testElement.oncanplaythrough = () => finish(true)
    testElement.onerror = () => finish(false)
    testElement.preload = 'auto'
    testElement.src = url
  })
}

async function isServed(url: string): Promise<boolean> {
  try {
    const response = await fetch(url, { method: 'HEAD', cache: 'no-store' })
    // Some web servers return the application's HTML page for every unknown path.
    return response.ok && !response.headers.get('content-type')?.startsWith('text/html')
  } catch {
    return canPlay(url)
  }
}

/** Returns the URL of the first recording that exists for a name, or undefined. */
export async function findRecording(path: string): Promise<string | undefined> {
  for (const extension of EXTENSIONS) if (await isServed(path + extension)) return path + extension
  return undefined
}

export type RecordedSound = { play(volume: number, stopAfterMs?: number): void; stop(): void }

/** Plays a recording. Several audio elements are used, so that a second playback does not interrupt the first one. */
export function createRecordedSound(url: string): RecordedSound {
  const pool = Array.from({ length: POOL_SIZE }, () => {
    const element = new Audio(url)
    element.preload = 'auto'
    return { element, cutOff: undefined as ReturnType<typeof setTimeout> | undefined }
  })
  let next = 0
  const rewind = (element: HTMLAudioElement) => {
    element.pause()
    element.currentTime = 0
  }
  return {
    play(volume, stopAfterMs) {
      const slot = pool[next]!
      next = (next + 1) % pool.length
      clearTimeout(slot.cutOff)
      slot.element.volume = volume
      slot.element.currentTime = 0
      slot.element.play()?.catch(() => {})
      if (stopAfterMs !== undefined) slot.cutOff = setTimeout(rewind, stopAfterMs, slot.element)
    },
    stop: () => {
      for (const { element } of pool) rewind(element)
    },
  }
}
