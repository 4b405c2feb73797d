// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useRunningMatch } from '../hooks/runningMatch'
import { LazyDialog, LazyExtra } from './LazyPart'
import { lazyComponent } from './lazyComponent'
import { useLazyComponent } from './useLazyComponent'

afterEach(() => vi.unstubAllGlobals())

const FIRST = lazyComponent(async () => ({ name }: { name: string }) => <p>first {name.toUpperCase()}</p>)
const SECOND = lazyComponent(async () => ({ count }: { count: number }) => <p>second {count.toFixed(1)}</p>)

test('a component that replaces another one never receives the code of the first', async () => {
  const page = render(<LazyExtra code={FIRST} props={{ name: 'ana' }} />)
  await screen.findByText('first ANA')
  page.rerender(<LazyExtra code={SECOND} props={{ count: 2 }} />)
  await screen.findByText('second 2.0')
  expect(screen.queryByText(/first/)).toBeNull()
})

test('a component whose download fails twice shows an error, and appears by itself once it is available', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }))
  const download = vi.fn().mockRejectedValueOnce(new TypeError('503')).mockRejectedValueOnce(new TypeError('503'))
  download.mockResolvedValue(() => <p>the dialog</p>)
  render(<LazyDialog code={lazyComponent(download)} props={{}} />)
  await screen.findByText(/did not arrive/, {}, { timeout: 5000 })
  await screen.findByText('the dialog', {}, { timeout: 5000 })
})

const MISSING = lazyComponent(() => Promise.reject(new TypeError('404')))
function PageWithDialog({ isPlaying }: { isPlaying: boolean }) {
  useRunningMatch(isPlaying)
  return <LazyDialog code={MISSING} props={{}} />
}
const MissingPage = () => <output>{useLazyComponent(MISSING, true).state.kind}</output>

test('after a release, a missing page loads the new version once, and a missing dialog only offers to', async () => {
  const answer = (url: string) => new Response('', { status: url === window.location.href ? 200 : 404 })
  vi.stubGlobal('fetch', async (url: string) => answer(url))
  const reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  const match = render(<PageWithDialog isPlaying />)
  await screen.findByText(/after the match/)
  expect(screen.queryByRole('button', { name: /Load the page/ })).toBeNull()
  match.unmount()
  const dialog = render(<PageWithDialog isPlaying={false} />)
  const button = await screen.findByRole('button', { name: 'Load the page again' })
  expect(reload).not.toHaveBeenCalled()
  button.click()
  expect(reload).toHaveBeenCalledOnce()
  dialog.unmount()
  const page = render(<MissingPage />)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(2))
  page.unmount()
  // A cache may deliver the old page again.
  render(<MissingPage />)
  await screen.findByText('failed')
  expect(reload).toHaveBeenCalledTimes(2)
})
