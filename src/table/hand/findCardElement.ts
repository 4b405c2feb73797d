/** Returns the focusable element of a card in the fan. */
export const findCardElement = (fan: HTMLElement | null, id: string): HTMLElement | null | undefined =>
  fan?.querySelector<HTMLElement>(`[data-card-id="${id}"] > [role="button"]`)
