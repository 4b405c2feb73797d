import { mkdir } from 'node:fs/promises'
import type { InlineConfig } from 'vite'
import { ensureUsable, exitWithReason } from '../server/startupError'

/** Builds the pages. If the build may not write its files, this process exits with a sentence about the reason. */
export async function buildPages(folder: string, options: InlineConfig): Promise<void> {
  try {
    await mkdir(folder, { recursive: true })
    ensureUsable(folder, 'replace files')
    // Loaded only now, because it takes a moment.
    const { build } = await import('vite')
    await build({ ...options, configLoader: 'native', build: { ...options.build, outDir: folder } })
  } catch (cause) {
    exitWithReason(cause)
  }
}
