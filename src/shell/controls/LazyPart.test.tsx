// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useRunningMatch } from '../hooks/runningMatch'
import { LazyDialog, LazyExtra, LazyPart } from './LazyPart'
import { lazyComponent } from './lazyComponent'

afterEach(() => vi.unstubAllGlobals())

// Must be the first test, because later ones render components.
test('the first page of a visit is requested twice before its download counts as failed', async () => {
  const fetchPage = vi
    .fn()
    .mockRejectedValueOnce(new TypeError('404'))
    .mockResolvedValue(() => <p>the page</p>)
  const page = render(<LazyPart code={lazyComponent(fetchPage)} props={{}} />)
  await screen.findByText('the page', {}, { timeout: 5000 })
  page.unmount()
  render(<LazyPart code={lazyComponent(() => Promise.reject(new TypeError('404')))} props={{}} />)
  await screen.findByText(/did not arrive/)
})

const FIRST = lazyComponent(async () => ({ name }: { name: string }) => <p>first {name.toUpperCase()}</p>)
const SECOND = lazyComponent(async () => ({ count }: { count: number }) => <p>second {count.toFixed(1)}</p>)

test('a component that replaces another one never receives the code of the first', async () => {
  const page = render(<LazyExtra code={FIRST} props={{ name: 'ana' }} />)
  await screen.findByText('first ANA')
  page.rerender(<LazyExtra code={SECOND} props={{ count: 2 }} />)
  await screen.findByText('second 2.0')
  expect(screen.queryByText(/first/)).toBeNull()
})

const MISSING = lazyComponent(() => Promise.reject(new TypeError('Failed to fetch')))
function PageWithDialog({ isPlaying }: { isPlaying: boolean }) {
  useRunningMatch(isPlaying)
  return <LazyDialog code={MISSING} props={{}} />
}

test('a dialog whose files a release has replaced brings the new version, once and not during a match', async () => {
  // The type is set later, because happy-dom would otherwise try to load the script.
  document.head.innerHTML = '<script src="/assets/index.js" type="text/waits"></script>'
  document.head.querySelector('script')?.setAttribute('type', 'module')
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
  const reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  const match = render(<PageWithDialog isPlaying />)
  await screen.findByText(/updated in the meantime/)
  expect(reload).not.toHaveBeenCalled()
  match.unmount()
  const outdatedPage = render(<PageWithDialog isPlaying={false} />)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  outdatedPage.unmount()
  // A cache may deliver the old page again.
  render(<PageWithDialog isPlaying={false} />)
  await screen.findByText(/did not arrive/)
  expect(reload).toHaveBeenCalledOnce()
})
