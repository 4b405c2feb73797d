const UNHEARD = ['animationstart', 'animationiteration', 'transitionrun', 'transitionstart']

/**
 * React listens for every event there is, on its root and on each place that it draws into. For the turns of endless
 * animations the browser then wakes the page some ten times a second, with style, layout and paint, where it would
 * otherwise run them without the page; and a card that starts to move is announced twice. Nobody here asks for these
 * events. The ends of animations are told.
 */
export function ignoreAnimationProgress(...places: HTMLElement[]): void {
  for (const place of places) {
    const { addEventListener } = place
    place.addEventListener = (type: string, ...how: [EventListenerOrEventListenerObject, AddEventListenerOptions?]) => {
      if (!UNHEARD.includes(type)) addEventListener.call(place, type, ...how)
    }
  }
}
