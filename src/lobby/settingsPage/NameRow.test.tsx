// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { NameRow } from './NameRow'

afterEach(cleanup)

let pendingSaves: (() => void)[] = []
beforeEach(() => {
  pendingSaves = []
})
const finishSaving = () => act(async () => pendingSaves.shift()?.())

function Settings() {
  const [name, setName] = useState('Ana')
  const save = (newName: string) =>
    new Promise<{ ok: true }>((resolve) => {
      pendingSaves.push(() => {
        setName(newName)
        resolve({ ok: true })
      })
    })
  return <NameRow name={name} placeholder="Player" save={save} />
}

const field = () => screen.getByRole<HTMLInputElement>('textbox')
const type = (name: string) => fireEvent.change(field(), { target: { value: name } })
const leaveField = () => act(async () => void fireEvent.blur(field()))

test('a name that the player corrects while the first one is being saved is saved, too', async () => {
  render(<Settings />)
  type('Kamla')
  await leaveField()
  type('Kamal')
  await finishSaving()
  expect(field().value).toBe('Kamal')
  await leaveField()
  await finishSaving()
  expect([field().value, screen.getByRole('status').textContent]).toEqual(['Kamal', 'Saved ✓'])
})

test('the former name can be restored while a new one is being saved', async () => {
  render(<Settings />)
  type('Kamal')
  await leaveField()
  type('Ana')
  await leaveField()
  await finishSaving()
  await finishSaving()
  expect(field().value).toBe('Ana')
})

test('a name is saved although the player goes back while the field has the focus', async () => {
  const { unmount } = render(<Settings />)
  type('Kamal')
  unmount()
  expect(pendingSaves).toHaveLength(1)
})
