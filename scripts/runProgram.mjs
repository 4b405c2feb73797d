// Runs programs for the npm commands, and ends them when the npm command ends.
import { spawn } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { constants } from 'node:os'

const children = new Set()
/** The signal that stops this command, for example because of Ctrl+C. */
let stopSignal

/** Runs a program until it ends, and returns its exit code. The options are those of `spawn`. */
export function runProgram(program, args, options) {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, { stdio: 'inherit', ...options })
    children.add(child)
    child.on('error', reject)
    child.on('close', (code, signal) => {
      children.delete(child)
      if (stopSignal) exitAfterLastChild()
      resolve(code ?? 128 + constants.signals[signal])
    })
  })
}

/** Runs a program that is a package, such as `vite/bin/vite.js`. */
export const runPackage = ([path, ...args], options) =>
  runProgram(process.execPath, [`node_modules/${path}`, ...args], options)

/** Runs a script that is written in TypeScript or loads such files. */
export const runScript = (path, args = [], options) =>
  runProgram(process.execPath, ['--import', 'tsx', path, ...args], options)

function stop(signal) {
  stopSignal = signal
  for (const child of children) child.kill(signal)
  exitAfterLastChild()
}

/** Ends this command before its next step can begin. */
function exitAfterLastChild() {
  if (children.size === 0) process.exit(128 + constants.signals[stopSignal])
}

// Passes signals on to the child processes. A terminal sends Ctrl+C to them, too, but a process manager signals this
// process only.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(signal))

/** Returns the id of a process's parent. Returns undefined if the process has ended, and on systems other than Linux. */
function parentOf(pid) {
  try {
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1).split(' ')[1]
  } catch {
    return undefined
  }
}

/** Some shells replace themselves with the command, so that the parent of this process is npm and not `sh -c …`. */
function isShell(pid) {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').split('\0')[1] === '-c'
  } catch {
    return false
  }
}

// npm starts this script through a shell that does not forward signals. When npm is stopped, the shell ends as well,
// and this process gets a new parent process. When npm is killed, the shell stays and gets a new parent process. The
// parent of npm itself may end: `nohup npm start &` continues after a logout.
const parent = process.ppid
const npm = isShell(parent) ? parentOf(parent) : undefined
if (process.env.npm_lifecycle_event) {
  setInterval(() => {
    if (process.ppid !== parent || (npm && parentOf(parent) !== npm)) stop('SIGTERM')
  }, 500).unref()
}
