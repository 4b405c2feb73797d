import { url as debuggerAddress } from 'node:inspector'
import { Worker } from 'node:worker_threads'

export type Watched = {
  /** The main thread adds to it every second. */
  beats: Int32Array
  /** This is not 0 while a debugger may have stopped the main thread. */
  isDebugged: Int32Array
  patienceSeconds: number
  dataDir: string
}

/**
 * Ends this process when its main thread stands still, as the database does for ever when it finds no room on the disk:
 * it hears no signal any more, and only another thread can tell. What was answered is kept, and the next start finds it.
 */
export function endAtStandstill(dataDir: string, patienceSeconds = 30): void {
  const share = () => new Int32Array(new SharedArrayBuffer(4))
  const watched: Watched = { beats: share(), isDebugged: share(), patienceSeconds, dataDir }
  const beat = () => {
    watched.beats[0] += 1
    watched.isDebugged[0] = debuggerAddress() ? 1 : 0
  }
  beat()
  setInterval(beat, 1000).unref()
  new Worker(new URL('watchMainThread.mjs', import.meta.url), { workerData: watched }).unref()
}
