/** Rejects if `request` takes longer than `ms`. A later result is ignored. */
export async function withTimeout<T>(ms: number, request: PromiseLike<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Network error: no answer within ${ms / 1000} s`)), ms)
  })
  try {
    return await Promise.race([request, timeout])
  } finally {
    clearTimeout(timer)
  }
}
