/** A fake WebSocket whose events are triggered by the test. */
export class FakeWebSocket {
  /**
   * The socket code compares `readyState` with `WebSocket.OPEN`, so a replacement for the global
   * class needs this constant.
   */
  static readonly OPEN = 1
  static all: FakeWebSocket[] = []
  static newest = () => FakeWebSocket.all[FakeWebSocket.all.length - 1]
  readyState = 0
  sent: { type: string; requestId: string }[] = []
  closedWith: unknown[] | null = null
  onopen?: (event: unknown) => void
  onmessage?: (event: unknown) => void
  onerror?: (event: unknown) => void
  onclose?: (event: unknown) => void
  constructor() {
    FakeWebSocket.all.push(this)
  }
  send(text: string) {
    this.sent.push(JSON.parse(text))
  }
  close(...how: unknown[]) {
    this.closedWith = how
    // Stays at closing without calling `onclose`, as on a dead connection, until the test calls
    // `ends`.
    this.readyState = 2
  }
  opens() {
    this.readyState = 1
    this.onopen?.({})
  }
  says(frame: unknown) {
    this.onmessage?.({ data: JSON.stringify(frame) })
  }
  ends({ error = false } = {}) {
    this.readyState = 3
    // Browsers also fire `error` before `close`.
    if (error) this.onerror?.({})
    this.onclose?.({})
  }
}
