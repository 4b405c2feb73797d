/**
 * Asks for every face that the style sheets here declare. A text that is first laid out in its own face saves a slow
 * phone the search for others, a second layout, and the player a page that changes under his eyes.
 */
export function loadFonts() {
  // Medals, and pictures inside texts, come when a page shows one.
  for (const face of document.fonts) if (!/signs|medal/i.test(face.family)) face.load().catch(() => {})
}
