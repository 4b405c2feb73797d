/** An address in its parts, or null for any other text. iPhones know `URL.canParse` only from iOS 17 on. */
export function readAddress(text: string): URL | null {
  try {
    return new URL(text)
  } catch {
    return null
  }
}
