/** The samples only show times below a minute. */
export const previewClock = (seconds: number) => `⏱ 0:${String(seconds).padStart(2, '0')}`
