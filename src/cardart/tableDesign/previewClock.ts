/** Formats a time below one minute, which is all that the samples need. */
export const previewClock = (seconds: number) => `⏱ 0:${String(seconds).padStart(2, '0')}`
