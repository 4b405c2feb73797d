/** Whether a URL parameter enables the page's developer tools: only `?dev=1` does. */
export const isDevFlag = (value: string | null | undefined): boolean => value === '1'
