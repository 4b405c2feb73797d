/** Area that the pictures of scripts/assets/lobbyArt.tsx cover, in the coordinates of the tile's 320 × 180 view box. */
export const TILE_PICTURE_AREA = { x: -20, y: -50, width: 360, height: 260 }
