import { spawn } from 'node:child_process'
import { expect } from '@playwright/test'
import { freePort } from '../scripts/freePort'

/** Height of the title bar of the browser's window. */
const TITLE_BAR_PX = 38

export type WebKit = Awaited<ReturnType<typeof openWebKit>>

/**
 * Opens a window of WebKit, the engine of Safari, on a simulated screen. The WebDriver protocol controls it, because
 * Playwright can only control its own build of WebKit, which apt does not install.
 */
export async function openWebKit({ width, height }: { width: number; height: number }) {
  const port = await freePort()
  const driver = spawn('xvfb-run', ['-a', 'WebKitWebDriver', `--port=${port}`], {
    stdio: 'ignore',
    detached: true,
    env: {
      ...process.env,
      // With a simulated graphics card, WebKit would omit small shapes, and crash.
      WEBKIT_SKIA_ENABLE_CPU_RENDERING: '1',
      // With a thread for every processor core, the tests in WebKit would take twice as much processor time.
      LP_NUM_THREADS: '1',
    },
  })
  // The process group also contains the screen and the browser.
  const close = () => process.kill(-(driver.pid ?? 0))
  process.once('exit', close)

  const send = async (method: 'GET' | 'POST', path: string, body?: object) => {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok) throw new Error(`${value.error}: ${value.message} (${path})`)
    return value
  }
  await expect(() => send('GET', '/status')).toPass()
  const session = `/session/${(await send('POST', '/session', { capabilities: {} })).sessionId}`
  await send('POST', `${session}/window/rect`, { width, height: height + TITLE_BAR_PX })

  /** Runs a function in the page, and returns its result. */
  const evaluate = <Args extends unknown[], Result>(
    run: (...args: Args) => Result,
    ...args: Args
  ): Promise<Awaited<Result>> =>
    send('POST', `${session}/execute/sync`, { script: `return (${run})(...arguments)`, args })

  return {
    goto: (url: string) => send('POST', `${session}/url`, { url }),
    evaluate,
    /** Clicks an element as soon as it exists. */
    click: (selector: string) =>
      expect(() => evaluate((wanted) => document.querySelector<HTMLElement>(wanted)!.click(), selector)).toPass(),
    /** Returns a picture of the page, as a PNG file in base64. */
    screenshot: (): Promise<string> => send('GET', `${session}/screenshot`),
    close() {
      process.off('exit', close)
      close()
    },
  }
}
