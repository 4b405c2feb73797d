export const TIMED_OUT = Symbol('timed out')

/** Resolves with the task's result, or with `TIMED_OUT` after `ms`. The task itself is not cancelled. */
export function raceWithTimeout<T>(task: Promise<T>, ms: number | undefined): Promise<T | typeof TIMED_OUT> {
  if (ms === undefined) return task
  let timer: ReturnType<typeof setTimeout>
  const timeout = new Promise<typeof TIMED_OUT>((resolve) => {
    timer = setTimeout(() => resolve(TIMED_OUT), ms)
  })
  return Promise.race([task, timeout]).finally(() => clearTimeout(timer))
}
