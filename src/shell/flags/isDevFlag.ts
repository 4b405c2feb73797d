/** Whether an address asks for the tools of its page: `?dev=1`, and nothing else. */
export const isDevFlag = (value: string | null | undefined): boolean => value === '1'
