/**
 * Asks for every face that the style sheets here declare. A text that is first laid out in its own face saves a slow
 * phone the search for others, a second layout, and the player a page that changes under his eyes.
 */
export function loadFonts() {
  for (const face of document.fonts) face.load().catch(() => {})
}
