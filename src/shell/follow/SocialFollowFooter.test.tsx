// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { SOCIAL_LINKS } from '../product/socialLinks'
import { SocialFollowFooter } from './SocialFollowFooter'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  // The test changes this shared object directly, which `restoreAllMocks` does not undo.
  SOCIAL_LINKS.youtube = { kind: 'coming-soon' }
})

test('a platform without a profile has no link; links to profiles send no referrer', () => {
  // Browsers also return null from `window.open` when `noopener` is given.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  SOCIAL_LINKS.youtube = { kind: 'configured', url: 'https://video.example/velmora' }
  render(<SocialFollowFooter />)
  for (const button of screen.getAllByRole('button')) fireEvent.click(button)
  // Every button was clicked, so exactly one call means that the other platforms opened nothing.
  expect(open.mock.calls).toEqual([['https://video.example/velmora', '_blank', 'noopener,noreferrer']])
  expect(screen.getByLabelText('TikTok — coming soon')).toHaveProperty('disabled', true)
  expect(screen.getByTestId('social-follow-youtube').textContent).toBe('')
})
