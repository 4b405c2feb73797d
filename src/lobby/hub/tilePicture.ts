/** What the pictures of scripts/assets/lobbyArt.tsx show around the tile's own field of 320 by 180. */
export const TILE_PICTURE = { x: -20, y: -50, width: 360, height: 260 }
