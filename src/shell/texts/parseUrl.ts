/** Parses a URL; returns null if it is invalid. (`URL.canParse` requires iOS 17.) */
export function parseUrl(text: string): URL | null {
  try {
    return new URL(text)
  } catch {
    return null
  }
}
