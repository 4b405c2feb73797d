/**
 * Lets React go on when the player comes back to a page that the browser has kept for the Back button. React starts its
 * work with messages that the page sends to itself. Firefox loses those that are sent while the page is being left, and
 * React would wait for them forever: no link would open a page anymore. React therefore gets a new message after each
 * return, and ignores it if there is no work.
 *
 * Call this before the code of React is loaded. React then creates the first message channel of the page.
 */
export function wakeReactAfterReturn() {
  const { MessageChannel } = window
  window.MessageChannel = class extends MessageChannel {
    constructor() {
      super()
      window.MessageChannel = MessageChannel
      window.addEventListener('pageshow', ({ persisted }) => persisted && this.port2.postMessage(null))
    }
  }
}
