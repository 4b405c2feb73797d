const CLUB_EMBLEM_GLYPHS = ['shield', 'star', 'flame', 'bars'] as const
export type ClubEmblemGlyph = (typeof CLUB_EMBLEM_GLYPHS)[number]

function clubEmblemHash(seed: string): number {
  let hash = 0
  for (let at = 0; at < seed.length; at += 1) hash = (Math.imul(hash, 31) + seed.charCodeAt(at)) | 0
  return hash
}

/** Returns the emblem for a seed. The same seed gives the same emblem on every device. */
export function clubEmblemStyle(seed: string): { hue: number; glyph: ClubEmblemGlyph } {
  const hash = clubEmblemHash(seed)
  return { hue: Math.abs(hash) % 360, glyph: CLUB_EMBLEM_GLYPHS[Math.abs(hash >> 8) % 4] ?? 'shield' }
}
