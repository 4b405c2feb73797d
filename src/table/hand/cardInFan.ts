/** The card itself, which takes the focus, in its place among the others. */
export const cardInFan = (fan: HTMLElement | null, id: string): HTMLElement | null | undefined =>
  fan?.querySelector<HTMLElement>(`[data-card-id="${id}"] > [role="button"]`)
