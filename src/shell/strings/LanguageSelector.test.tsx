// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { LanguageSelector } from './LanguageSelector'
import type { Locale } from './locales'

/**
 * Vitest moves `vi.mock` above the other statements, so the array that its factory uses has to be
 * created by `vi.hoisted`.
 */
const enabled = vi.hoisted((): Locale[] => [])
vi.mock('./locales', async (original) => ({ ...(await original<object>()), ENABLED_LOCALES: enabled }))

const open = (...locales: Locale[]) => {
  // Changes the array in place, because the mocked module holds a reference to this same one.
  enabled.splice(0, enabled.length, ...locales)
  return render(<LanguageSelector />)
}
const menu = () => screen.queryByTestId('language-selector-menu')
const toggle = () => screen.getByTestId('language-selector-toggle')

afterEach(() => {
  cleanup()
  localStorage.clear()
})

test('the menu is disabled while there is only one language', () => {
  // The saved language is not among the enabled ones, so it is expected to be replaced by "en".
  localStorage.setItem('velmora304.locale.v1', 'ta')
  open('en')
  expect(screen.getByTestId('language-selector').dataset.disabled).toBe('true')
  expect(screen.queryByRole('button')).toBeNull()
  expect(localStorage.getItem('velmora304.locale.v1')).toBe('en')
})

test('the selected language is saved, and the menu closes on Escape, outside clicks and selection', () => {
  open('en', 'si')
  // The menu is opened again before each way of closing it. The choice of "si" comes last, and the
  // checks after the loop rely on it.
  for (const leave of [
    () => fireEvent.keyDown(document, { key: 'Escape' }),
    () => fireEvent.mouseDown(document.body),
    () => fireEvent.click(toggle()),
    () => fireEvent.click(screen.getByTestId('language-option-si')),
  ]) {
    fireEvent.click(toggle())
    expect(menu()).not.toBeNull()
    leave()
    expect(menu()).toBeNull()
  }
  expect(toggle().textContent).toBe('SI')
  // Unmounting discards the component's state but leaves storage alone, so the new selector must
  // get SI from outside itself.
  cleanup()
  open('en', 'si')
  expect(toggle().textContent).toBe('SI')
})
