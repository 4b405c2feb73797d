let notice: string | null = null

/** Shows a message on the next page, because the present one is about to close. */
export function showOnNextPage(text: string): void {
  notice = text
}

export function takeNotice(): string | null {
  const text = notice
  notice = null
  return text
}
