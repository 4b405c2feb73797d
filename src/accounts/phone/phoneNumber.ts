/** A number as players write it: 8 to 15 digits, perhaps behind a "+", with blanks and hyphens between. */
export function isValidPhoneNumber(text: string): boolean {
  const number = text.trim()
  return number.length >= 8 && number.length <= 16 && /^\+?[0-9]{8,15}$/.test(number.replace(/[\s-]/g, ''))
}

/** The number as the backend takes it: the digits behind their "+", without the signs that people write between them. */
export const phoneDigits = (text: string): string => text.replace(/[\s().[\]\u2010-\u2015-]/g, '')
