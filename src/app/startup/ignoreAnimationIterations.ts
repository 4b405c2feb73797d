/**
 * React listens for every event there is, on its root. For the turns of endless animations the browser then wakes the
 * page some ten times a second, with style, layout and paint, where it would otherwise run them without the page.
 * Nobody here asks for these events.
 */
export function ignoreAnimationIterations(): void {
  const { addEventListener } = EventTarget.prototype
  EventTarget.prototype.addEventListener = function (type, ...how) {
    if (type !== 'animationiteration') addEventListener.call(this, type, ...how)
  }
}
