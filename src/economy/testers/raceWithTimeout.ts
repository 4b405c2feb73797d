export const TIMED_OUT = Symbol('timed out')

/** The task's answer, unless the time runs out first; the task itself goes on. */
export function raceWithTimeout<T>(task: Promise<T>, ms: number | undefined): Promise<T | typeof TIMED_OUT> {
  if (ms === undefined) return task
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<typeof TIMED_OUT>((resolve) => {
    timer = setTimeout(() => resolve(TIMED_OUT), ms)
  })
  return Promise.race([task, late]).finally(() => clearTimeout(timer))
}
