// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { RULE_CHAPTERS } from '../rules/ruleChapters'
import { RulesPage } from './RulesPage'

afterEach(cleanup)

// All chapters are opened within one render, so each click on the back link must bring the list
// back before the next card can be found.
test('each card opens its chapter, and the back link returns to the list', () => {
  render(<RulesPage />, { wrapper: MemoryRouter })
  for (const { id, title } of RULE_CHAPTERS) {
    fireEvent.click(screen.getByTestId(`rules-card-${id}`))
    expect(screen.getByTestId('pps-title').textContent).toBe(title)
    // The minimum length catches a chapter that renders nothing or only its heading.
    expect(screen.getByTestId(`rules-detail-${id}`).textContent?.length).toBeGreaterThan(150)
    fireEvent.click(screen.getByTestId('rules-detail-back'))
  }
  expect(screen.getByTestId('pps-title').textContent).toBe('Learn 304')
})
