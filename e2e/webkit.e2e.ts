import { writeFileSync } from 'node:fs'
import { expect } from '@playwright/test'
import { hasWebKit } from '../scripts/findBrowser.mjs'
import { openWebKit, type WebKit } from './openWebKit'
import { test as base } from './test'

const test = base.extend<{ webkit: WebKit }>({
  webkit: async ({ viewport }, use, info) => {
    const webkit = await openWebKit(viewport ?? { width: 1280, height: 720 })
    await use(webkit)
    if (info.status !== info.expectedStatus)
      writeFileSync(info.outputPath('webkit.png'), await webkit.screenshot(), 'base64')
    webkit.close()
  },
})

test.skip(!hasWebKit(), 'WebKit is not installed')

const at = (testId: string) => `#root [data-testid="${testId}"]`

/** Runs in the page: does what the guided hand asks for. Returns true after the first trick. */
function playFirstTrick() {
  if (document.querySelector('[data-frame-group="trick-2"]')) return true
  const continueButton = document.querySelector<HTMLElement>('[data-testid="l304v2-coach-continue"]')
  const { targetSelector } = document.querySelector<HTMLElement>('[data-target-selector]')?.dataset ?? {}
  const target = targetSelector ? document.querySelector<HTMLElement>(targetSelector) : null
  ;(continueButton ?? target)?.click()
  return false
}

/**
 * Runs in the page: tells for each card in the hand what its corner shows in a screenshot: light paper, the letter of the
 * rank, and the sign of the suit.
 */
async function readHand(screenshot: string) {
  const picture = new Image()
  picture.src = `data:image/png;base64,${screenshot}`
  await picture.decode()
  const { width, height } = picture
  const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
  context.drawImage(picture, 0, 0)
  const { data } = context.getImageData(0, 0, width, height)

  const isPaper = (red: number, green: number, blue: number) => Math.min(red, green, blue) > 170
  const isBlack = (red: number, green: number, blue: number) => Math.max(red, green, blue) < 90
  const isRed = (red: number, green: number, blue: number) => red > 130 && Math.max(green, blue) < 100
  return Array.from(document.querySelectorAll<SVGSVGElement>('[data-testid^="hand-card-"] [data-rank]'), (card) => {
    /** Returns the share of a colour in a part of the corner. Cards are 700 units wide, whatever their size in pixels. */
    const shareOf = (hasColour: typeof isPaper, top: number, bottom: number) => {
      const matches: boolean[] = []
      for (let x = 35; x < 135; x += 5)
        for (let y = top; y < bottom; y += 5) {
          const point = new DOMPoint(x, y).matrixTransform(card.getScreenCTM()!)
          const start = 4 * (Math.floor(point.y) * width + Math.floor(point.x))
          matches.push(hasColour(data[start], data[start + 1], data[start + 2]))
        }
      return matches.filter(Boolean).length / matches.length
    }
    const { rank, suit = '' } = card.dataset
    const isInk = ['hearts', 'diamonds'].includes(suit) ? isRed : isBlack
    return {
      card: `${rank} of ${suit}`,
      hasPaper: shareOf(isPaper, 40, 135) > 0.2,
      hasRank: shareOf(isInk, 40, 135) > 0.05,
      hasSuit: shareOf(isInk, 145, 250) > 0.05,
    }
  })
}

test('a newcomer in Safari plays the first trick with cards that are legible', async ({ webkit, baseURL }) => {
  await webkit.goto(`${baseURL}/lobby`)
  await webkit.click(at('onboarding-next'))
  await expect.poll(() => webkit.evaluate(playFirstTrick), { intervals: [300] }).toBe(true)
  await expect(async () => {
    const cards = await webkit.evaluate(readHand, await webkit.screenshot())
    expect(cards).toHaveLength(7)
    expect(cards).toEqual(cards.map(({ card }) => ({ card, hasPaper: true, hasRank: true, hasSuit: true })))
  }, 'the cards arrive at their place').toPass({ timeout: 10_000 })
})

test('a newcomer in Safari finds the profile, the settings and the sign-in in the player dock', async ({
  webkit,
  baseURL,
}) => {
  await webkit.goto(`${baseURL}/lobby`)
  await webkit.click(at('onboarding-skip'))
  await webkit.click(at('daily-streak-modal-close'))
  await webkit.click(at('lobby-topbar-avatar'))
  await webkit.click(at('player-dock-panel'))
  const buttonsInSight = await webkit.evaluate(async () => {
    const panel = document.querySelector('[data-testid="player-dock-panel"]')!
    // The panel slides in.
    await Promise.all(panel.getAnimations().map((animation) => animation.finished))
    const buttons = [...panel.querySelectorAll('nav:last-child > *')]
    return buttons.filter((button) => button.getBoundingClientRect().bottom <= innerHeight).map((b) => b.textContent)
  })
  expect(buttonsInSight).toEqual(['View Profile', 'Settings', 'Sign In'].map((name) => expect.stringContaining(name)))
})

test.describe('in a large window', () => {
  test.use({ viewport: { width: 1728, height: 960 } })

  test('pages in Safari end where the cookie question begins', async ({ webkit, baseURL }) => {
    await webkit.goto(`${baseURL}/settings`)
    const findGap = () => {
      const [page, question] = ['.t-premium-shell', '.cookie-consent'].map((name) =>
        document.querySelector(`#root ${name}`),
      )
      return page && question && Math.round(question.getBoundingClientRect().top - page.getBoundingClientRect().bottom)
    }
    await expect.poll(() => webkit.evaluate(findGap)).toBe(0)
  })
})
