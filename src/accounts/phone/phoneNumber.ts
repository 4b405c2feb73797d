/** Accepts 8 to 15 digits with an optional "+", spaces and hyphens. */
export function isValidPhoneNumber(text: string): boolean {
  const number = text.trim()
  return number.length >= 8 && number.length <= 16 && /^\+?[0-9]{8,15}$/.test(number.replace(/[\s-]/g, ''))
}

/** Returns the number in the backend's format: digits and "+" only. */
export const phoneDigits = (text: string): string => text.replace(/[\s().[\]\u2010-\u2015-]/g, '')
