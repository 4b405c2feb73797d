// @vitest-environment happy-dom
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.resetModules()
})

// Neither browser retries a failed import.
const BROWSERS = {
  Safari: {},
  'Chrome 143': { userAgentData: { brands: [{ brand: 'Chromium', version: '143' }] } },
}

test.each(Object.entries(BROWSERS))(
  'a lazy part is imported only after all its files have loaded, and a failed download is retried in %s',
  async (_, navigator) => {
    document.head.innerHTML =
      '<link rel="modulepreload" href="/assets/start.js"><script type="module/waits" src="/assets/first.js"></script>'
    vi.stubGlobal('navigator', navigator)
    const requested: string[] = []
    let isLost = true
    const respond = async (url: string) => {
      requested.push(url)
      return new Response('', { status: isLost && url.endsWith('cards.js') ? 503 : 200 })
    }
    vi.stubGlobal('fetch', respond)
    // Browsers request the file of a preload link when the link is added.
    const observer = new MutationObserver((changes) => {
      for (const link of changes.flatMap(({ addedNodes }) => [...addedNodes] as HTMLLinkElement[]))
        if (link.rel === 'preload')
          respond(new URL(link.href, 'https://a.example').pathname).then(({ ok }) =>
            link.dispatchEvent(new Event(ok ? 'load' : 'error')),
          )
    })
    observer.observe(document.head, { childList: true })
    onTestFinished(() => observer.disconnect())
    const { fetchBeforeImport } = await import('./fetchBeforeImport')
    const load = vi.fn(async () => 'the picker')
    const loadPart = fetchBeforeImport((load) => load())
    const files = ['assets/picker.js', 'assets/cards.js', 'assets/start.js', 'assets/first.js', 'assets/picker.css']
    const parts = [loadPart(load, files), loadPart(load, files)]
    for (const part of parts) await expect(part).rejects.toThrow('cards.js')
    expect(load).not.toHaveBeenCalled()
    isLost = false
    expect(await loadPart(load, files)).toBe('the picker')
    expect(requested).toEqual(['/assets/picker.js', '/assets/cards.js', '/assets/cards.js'])
  },
)
