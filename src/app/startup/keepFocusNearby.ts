/** Tables move the focus themselves. */
const TABLE = '.pt-stage, .zoze-stage'
/** Pages, dialogs and lists that have just changed can move the focus first. */
const DELAY_MS = 150
/**
 * A button that stays disabled for this time, such as "Equipped", is not only waiting for a response. Text fields are
 * always enabled again, for example when the chat has reconnected.
 */
const DISABLED_MS = 2000

/**
 * Returns the element that is now where a removed element was; its former parent if nothing follows. A text field is no
 * replacement, because phones would open their keyboard.
 */
function findReplacement({ previousSibling, target }: MutationRecord): HTMLElement | null {
  const next = previousSibling?.isConnected
    ? (previousSibling as Element | CharacterData).nextElementSibling
    : (target as Element).firstElementChild
  const place = next && !next.matches('input, textarea') ? next : target
  return place instanceof HTMLElement && place.isConnected && !place.querySelector('h1') ? place : null
}

/**
 * Many buttons are disabled or removed when they are pressed, such as "Claim". Browsers then take the focus away, and
 * screen readers lose their place. The focus returns to the button once it is enabled again, or moves to what contains
 * or has replaced it.
 */
export function keepFocusNearby(): void {
  let lost: { element: HTMLElement; url: string; removal?: MutationRecord } | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let disabledTimer: ReturnType<typeof setTimeout> | undefined

  const rememberFocus = (target: EventTarget | null) => {
    clearTimeout(disabledTimer)
    disabledTimer = undefined
    lost =
      target instanceof HTMLElement && !target.closest(TABLE) ? { element: target, url: window.location.href } : null
  }
  // The player may have pressed a button before this module was loaded.
  if (document.activeElement !== document.body) rememberFocus(document.activeElement)
  document.addEventListener('focusin', ({ target }) => rememberFocus(target))
  document.addEventListener('focusout', ({ target }) => {
    // The browser sends the event before it removes an element.
    queueMicrotask(() => {
      const isLeftByPlayer = target instanceof Element && target.isConnected && !target.matches(':disabled')
      if (isLeftByPlayer && lost?.element === target) lost = null
    })
  })

  const restoreFocus = (staysDisabled: boolean) => {
    if (!lost || document.activeElement !== document.body) return
    const { element, url, removal } = lost
    // A page that opens moves the focus to its heading.
    if (url !== window.location.href) lost = null
    else if (element.isConnected && !element.matches(':disabled')) element.focus({ preventScroll: true })
    else if (element.isConnected && !(staysDisabled && element.matches('button')))
      disabledTimer ??= setTimeout(restoreFocus, DISABLED_MS, true)
    else {
      lost = null
      const place = element.isConnected ? element.parentElement : removal && findReplacement(removal)
      if (!place) return
      if (place.tabIndex < 0) place.tabIndex = -1
      place.focus({ preventScroll: true })
    }
  }
  new MutationObserver((changes) => {
    if (!lost) return
    const { element } = lost
    if (!element.isConnected)
      lost.removal ??= changes.find(({ removedNodes }) => [...removedNodes].some((node) => node.contains(element)))
    if (timer !== undefined) return
    timer = setTimeout(() => {
      timer = undefined
      restoreFocus(false)
    }, DELAY_MS)
  }).observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled'] })
}
