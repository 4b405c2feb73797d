/** Formats a time below one minute. The previews contain no longer times. */
export const previewClock = (seconds: number) => `⏱ 0:${String(seconds).padStart(2, '0')}`
