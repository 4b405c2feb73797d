/** Returns a sentence if a backend's key cannot be right, for example because it still contains the "…" of the guide. */
export const describeWrongKey = (name: string, key = '') =>
  /^[\w.-]*$/.test(key.trim())
    ? undefined
    : `${name} contains characters that no key has, such as quotes or "…". Copy the whole key again.`
