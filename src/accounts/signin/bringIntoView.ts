/** A ref for what appears later: on a low screen it may lie below the edge of its card. */
export const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })
