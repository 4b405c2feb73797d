/**
 * Takes the screenshots for the landing page and the press kits: seven screens, one picture of each game's table, and
 * a short film.
 *   CHROMIUM=/usr/bin/chromium node --import tsx scripts/captures/landingScreens.ts [part of a file name]
 * With "phone-sizes" instead of a file name, only the small copies are created. GAME_ADDRESS can contain the URL of a
 * running game that was built with VITE_FAST_MATCHES=1. The film needs ffmpeg; without it, the existing film is not
 * replaced.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { PHONE_WIDTHS } from '../../src/site/landing/slideshow/heroSlides'
import { toWebp } from '../assets/makePictures'
import { filmTable } from './filmTable'
import { openAs, playUntil, seedDeal } from './player'
import { serveGame } from './serveGame'

const PUBLIC = join(import.meta.dirname, '../../public')
const SEED = 304

const requestedNames = process.argv[2] ?? ''
const game = process.env.GAME_ADDRESS ? { url: process.env.GAME_ADDRESS, stop: () => undefined } : await serveGame()
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })

async function save(page: Page, file: string, settleMs = 900) {
  await page.waitForTimeout(settleMs)
  await page.screenshot({ path: join(PUBLIC, file), type: 'jpeg', quality: 72 })
  console.log(file)
}

const laidCards = (page: Page) => page.locator('[class*="pt-trick-slot__flight"]').count()
const isMyTurn = (page: Page) => page.locator('[data-card-state="playable"]').first().isVisible()
const countHandCards = (page: Page) => page.locator('[data-card-state]').count()

async function openTablePage(path = '/game', seed = SEED) {
  const page = await openAs(browser, game.url, 'Mira')
  await seedDeal(page, seed)
  await page.goto(path)
  return page
}

const SCREENS: Record<string, (file: string) => Promise<void>> = {
  async '01-lobby'(file) {
    await save(await openAs(browser, game.url, 'Mira'), file, 3000)
  },
  async '02-quick-play-table'(file) {
    const page = await openTablePage()
    await playUntil(page, async () => (await countHandCards(page)) === 8 && (await isMyTurn(page)))
    await save(page, file)
  },
  async '03-bidding'(file) {
    const page = await openTablePage()
    await page.locator('[data-testid^="bid-btn-"]:enabled').first().waitFor()
    await save(page, file)
  },
  async '04-card-play'(file) {
    const page = await openTablePage()
    await playUntil(
      page,
      async () => (await countHandCards(page)) < 8 && (await isMyTurn(page)) && (await laidCards(page)) === 3,
    )
    await save(page, file)
  },
  async '05-scorecard'(file) {
    const page = await openTablePage()
    await playUntil(page, () => page.getByTestId('scorecard-skip').isVisible())
    await save(page, file, 1800)
  },
  async '06-private-table'(file) {
    const host = await openAs(browser, game.url, 'Mira')
    await host.goto('/private-table')
    await host.getByTestId('private-table-create-action').click()
    await host.waitForURL(/private-room\/\w{6}$/)
    for (const name of ['Rizan', 'Kavya']) {
      const friend = await openAs(browser, game.url, name)
      await friend.goto(`/private-table?join=${host.url().slice(-6)}`)
      await friend.getByTestId('private-room-ready-toggle').click()
    }
    await save(host, file, 1500)
  },
  async '07-profile-store'(file) {
    const page = await openAs(browser, game.url, 'Mira')
    await page.goto('/card-backs')
    await save(page, file, 2500)
  },
}

for (const [name, photograph] of Object.entries(SCREENS))
  if (name.includes(requestedNames)) await photograph(`landing-screens/${name}.jpg`)

/** Creates small copies of the screenshots for phones. */
const press = await browser.newPage()
for (const name of Object.keys(SCREENS)) {
  if (!name.includes(requestedNames) && requestedNames !== 'phone-sizes') continue
  const picture = readFileSync(join(PUBLIC, `landing-screens/${name}.jpg`))
  for (const width of PHONE_WIDTHS) {
    const file = `landing-screens/${name}-${width}.webp`
    writeFileSync(join(PUBLIC, file), await toWebp(press, picture, { width, quality: 0.72 }))
    console.log(file)
  }
}
if ('landing-preview'.includes(requestedNames)) {
  const page = await openTablePage()
  await playUntil(page, async () => (await countHandCards(page)) === 7 && (await isMyTurn(page)))
  await save(page, 'landing-preview-poster.jpg')
  await filmTable(page, join(PUBLIC, 'landing-preview.mp4'))
}
if ('kestani-29-table'.includes(requestedNames)) {
  const page = await openTablePage('/kestani29/play')
  await playUntil(
    page,
    async () => (await countHandCards(page)) < 8 && (await isMyTurn(page)) && (await laidCards(page)) > 1,
  )
  await save(page, 'kestani-press/kestani-29-table.jpg')
}

await browser.close()
game.stop()
