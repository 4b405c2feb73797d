/** Formats a number of seconds below 60, such as "⏱ 0:09". */
export const formatPreviewSeconds = (seconds: number) => `⏱ 0:${String(seconds).padStart(2, '0')}`
