// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { LazyExtra, lazyComponent } from './LazyPart'

const FIRST = lazyComponent(async () => ({ name }: { name: string }) => <p>first {name.toUpperCase()}</p>)
const SECOND = lazyComponent(async () => ({ count }: { count: number }) => <p>second {count.toFixed(1)}</p>)

test('a component that replaces another one never receives the code of the first', async () => {
  const page = render(<LazyExtra code={FIRST} props={{ name: 'ana' }} />)
  await screen.findByText('first ANA')
  page.rerender(<LazyExtra code={SECOND} props={{ count: 2 }} />)
  await screen.findByText('second 2.0')
  expect(screen.queryByText(/first/)).toBeNull()
})
