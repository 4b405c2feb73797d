/**
 * Loads all fonts that the style sheets declare. Rendering text with its final font from the start avoids a second
 * layout and a visible jump.
 */
export function loadFonts() {
  // Icon and medal fonts are loaded when a page uses them.
  for (const face of document.fonts) if (!/signs|medal/i.test(face.family)) face.load().catch(() => {})
}
