const UNHEARD = ['animationstart', 'animationiteration', 'transitionrun', 'transitionstart']

/**
 * React listens for every event there is, on each place that it draws into: the page, dialogs, cards that become
 * pictures. For the turns of endless animations the browser then wakes the page some ten times a second, with style,
 * layout and paint, where it would otherwise run them without the page; and a card that starts to move is announced
 * twice. Nobody here asks for these events. The ends of animations are told.
 */
export function ignoreAnimationProgress(): void {
  const { addEventListener } = EventTarget.prototype
  HTMLElement.prototype.addEventListener = function (
    type: string,
    ...how: [EventListenerOrEventListenerObject, AddEventListenerOptions?]
  ) {
    if (!UNHEARD.includes(type)) addEventListener.call(this, type, ...how)
  }
}
