export function ensureSettingsAreReadable(): void
export function loadSettings(): void
