/** The djb2 hash: 33 h + c over the text's UTF-16 code units, as a signed 32-bit integer. */
export function djb2(text: string): number {
  let hash = 5381
  for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 33) + text.charCodeAt(i)) | 0
  return hash
}

/** Returns a hash from 0 to 2^31, which is the same on every device. */
export function djb2Hash(text: string): number {
  return Math.abs(djb2(text))
}
