import { url as debuggerAddress } from 'node:inspector'
import { Worker } from 'node:worker_threads'
import { MIN_FREE_MEGABYTES } from '../fileProblem'

export type WatchedProcess = {
  /** The main thread increases the value every second. */
  beats: Int32Array
  /** Not 0 while a debugger may have paused the main thread. */
  isDebugged: Int32Array
  timeoutSeconds: number
  dataDir: string
  /** With less free disk space than this, the error message says that the disk is full. */
  minFreeMegabytes: number
}

/**
 * Ends the process if its main thread is blocked. This happens when the disk is full: the database then blocks forever,
 * and the process no longer reacts to signals, so a second thread has to watch it. All confirmed writes are saved, and
 * the next start finds them.
 */
export function startWatchdog(dataDir: string, timeoutSeconds = 30): void {
  const sharedCounter = () => new Int32Array(new SharedArrayBuffer(4))
  const watched: WatchedProcess = {
    beats: sharedCounter(),
    isDebugged: sharedCounter(),
    timeoutSeconds,
    dataDir,
    minFreeMegabytes: MIN_FREE_MEGABYTES,
  }
  const beat = () => {
    watched.beats[0] += 1
    watched.isDebugged[0] = debuggerAddress() ? 1 : 0
  }
  beat()
  setInterval(beat, 1000).unref()
  new Worker(new URL('watchMainThread.mjs', import.meta.url), { workerData: watched }).unref()
}
