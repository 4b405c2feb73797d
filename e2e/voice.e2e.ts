import { type Browser, expect, type Page } from '@playwright/test'
import { openTable } from '../server/game/tests/openTable'
import type { ScriptedPlayer } from '../server/game/tests/scriptedPlayer'
import { joinSeat } from './joinSeat'
import { test } from './test'

async function openPage(browser: Browser, player: ScriptedPlayer): Promise<Page> {
  // A small window, because this test renders two tables at the same time.
  const context = await browser.newContext({ viewport: { width: 667, height: 375 } })
  const page = await context.newPage()
  await page.addInitScript(() => {
    const connections: RTCPeerConnection[] = []
    window.RTCPeerConnection = class extends RTCPeerConnection {
      constructor(configuration?: RTCConfiguration) {
        super(configuration)
        connections.push(this)
      }
    }
    Object.assign(window, { connections })
  })
  await joinSeat(page, player)
  return page
}

const talkButton = (page: Page) => page.getByTestId('voice-ptt-button')
const status = (page: Page) => page.getByTestId('voice-status')

/** Returns the number of audio packets that the page has sent. */
const countPackets = (page: Page) =>
  page.evaluate(async () => {
    const connections: RTCPeerConnection[] = Reflect.get(window, 'connections')
    const reports = await Promise.all(connections.map((connection) => connection.getStats()))
    const entries = reports.flatMap((report) => [...report.values()])
    return entries.reduce((sum, { type, packetsSent }) => sum + (type === 'outbound-rtp' ? packetsSent : 0), 0)
  })

/** Expects that the listener receives sound only while the speaker holds the button. */
async function expectVoice(speaker: Page, listener: Page, speakerSeat: string) {
  const ring = listener.getByTestId(`voice-seat-ring-${speakerSeat}`)
  const loudness = () => ring.evaluate((element) => Number(getComputedStyle(element).getPropertyValue('--seat-level')))
  expect(await loudness()).toBe(0)
  await talkButton(speaker).hover()
  await speaker.mouse.down()
  await expect.poll(loudness, { intervals: [50] }).toBeGreaterThan(0.01)
  await speaker.mouse.up()
}

test('two friends hear each other, whichever joins first, and again after a reload; a blocked microphone is explained', async ({
  browser,
}) => {
  const [host, friend] = await openTable(Number(process.env.E2E_GAME_PORT), 2)
  await host!.ask('START_MATCH_WITH_BOTS', host!.seatFields)

  const friendPage = await openPage(browser, friend!)
  await talkButton(friendPage).click()
  await friendPage.getByTestId('voice-pre-prompt-enable').click()
  await expect(status(friendPage)).toHaveText('Mic blocked · tap to open settings')
  await talkButton(friendPage).click()
  await expect(status(friendPage)).toHaveText('Mic blocked · tap to open settings')
  await talkButton(friendPage).click()
  await friendPage.getByTestId('voice-denied-hint-ok').click()
  await friendPage.context().grantPermissions(['microphone'])
  await talkButton(friendPage).click()
  await expect(status(friendPage)).toContainText('Hold to talk · 0 peers')

  const hostPage = await openPage(browser, host!)
  await hostPage.context().grantPermissions(['microphone'])
  await talkButton(hostPage).click()
  await hostPage.getByTestId('voice-pre-prompt-enable').click()
  await expect(status(hostPage)).toContainText('Hold to talk · 1 peer')
  await expectVoice(friendPage, hostPage, 'P2')
  await expectVoice(hostPage, friendPage, 'P1')

  // A voice takes 50 packets per second. A silent player sends a few, which keep the call open.
  const packetsBefore = await countPackets(hostPage)
  await hostPage.waitForTimeout(3000)
  const silentPackets = (await countPackets(hostPage)) - packetsBefore
  expect(silentPackets).toBeGreaterThan(0)
  expect(silentPackets).toBeLessThan(60)

  // The browser has granted access, so the microphone opens without a tap.
  await friendPage.reload()
  await expect(status(friendPage)).toContainText('Hold to talk · 1 peer')
  await expectVoice(hostPage, friendPage, 'P1')
  await Promise.all([friendPage.context().close(), hostPage.context().close()])
})
