// Runs in a worker thread, which only supports plain JavaScript.
import { statfsSync, writeSync } from 'node:fs'
import { resolve } from 'node:path'
import { workerData } from 'node:worker_threads'

/** @type {import('./watchdog').WatchedProcess} */
const { beats, isDebugged, timeoutSeconds, dataDir, minFreeMegabytes } = workerData
let lastBeat = 0
/**
 * The number of checks since the main thread last reacted. Checks are counted instead of seconds, because neither
 * thread runs while a laptop is asleep.
 */
let missedChecks = 0

setInterval(() => {
  missedChecks = beats[0] === lastBeat && !isDebugged[0] ? missedChecks + 1 : 0
  lastBeat = beats[0]
  if (missedChecks < timeoutSeconds) return
  // `console.error` would need the main thread, which is blocked.
  try {
    writeSync(2, `The server has stood still for ${timeoutSeconds} seconds and ends. ${diskSpaceText()}\n`)
  } finally {
    process.kill(process.pid, 'SIGKILL')
  }
}, 1000)

function diskSpaceText() {
  const { bavail, bsize } = statfsSync(dataDir)
  const left = Math.floor((bavail * bsize) / 1024 / 1024)
  const room = `The disk of ${resolve(dataDir)} has ${left} MB left`
  const advice = left < minFreeMegabytes ? ', which is too little: make room, then start again.' : '. Start it again.'
  return `${room}${advice} Nothing that was answered is lost.`
}
