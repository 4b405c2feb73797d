import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Symbols in texts that come from the database, in addition to those in the source code. */
const SYMBOLS_FROM_DATABASE =
  '♠♥♦♣✦✓←→↑↓↔↗↪↺↻⇄♛🪙★◆⏱⊛▶◀⧉▸📱🛡📤⚙😀🔗❦⚜📜💬👑❖✺✕✈▥🚫👤👏👍🏅🎁⭐⚡☰●▤■ⓕ⌂🟢🖼🔥🎴🎯🂠⤴⚠⌛🧙🥉🥈🥇🤖🤔🙏🙌😮😎😄😂🔔🔒🔊💪🏆🎬🎉✨✎◈◇🪑😊🔑🔇📬📨📊👥🐸🎼🎙🎓🌐❈✶⚔⚑▾▢ⓘ⏻'

export async function textsOfCode(folder = 'src'): Promise<string[]> {
  const files = await readdir(folder, { recursive: true })
  return Promise.all(
    files
      .filter((name) => /\.(tsx?|css)$/.test(name) && !/\.test\./.test(name))
      .map((name) => readFile(join(folder, name), 'utf8')),
  )
}

/**
 * Returns every symbol in the application's texts. Letters and punctuation are excluded, because the text fonts contain
 * them.
 */
export async function collectSymbols(): Promise<string[]> {
  const symbols = `${SYMBOLS_FROM_DATABASE}${(await textsOfCode()).join('')}`.match(
    /[\u2190-\u21ff\u2300-\u2bff\u{1f000}-\u{1faff}]/gu,
  )
  return [...new Set(symbols)].sort()
}
