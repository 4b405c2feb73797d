import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Pictures that the backend's rows and coming pages bring into texts, beside those that the code holds. */
const ALSO =
  '♠♥♦♣✦✓←→↑↓↔↗↪↺↻⇄♛🪙★◆⏱⊛▶◀⧉▸📱🛡📤⚙😀🔗❦⚜📜💬👑❖✺✕✈▥🚫👤👏👍🏅🎁⭐⚡☰●▤■ⓕ⌂🟢🖼🔥🎴🎯🂠⤴⚠⌛🧙🥉🥈🥇🤖🤔🙏🙌😮😎😄😂🔔🔒🔊💪🏆🎬🎉✨✎◈◇🪑😊🔑🔇📬📨📊👥🐸🎼🎙🎓🌐❈✶⚔⚑▾▢ⓘ⏻'

export async function textsOfCode(folder = 'src'): Promise<string[]> {
  const files = await readdir(folder, { recursive: true })
  return Promise.all(
    files
      .filter((name) => /\.(tsx?|css)$/.test(name) && !/\.test\./.test(name))
      .map((name) => readFile(join(folder, name), 'utf8')),
  )
}

/** Every picture that a text of the application shows. Letters, dashes and their like are the text faces' own. */
export async function signsInTexts(): Promise<string[]> {
  const found = `${ALSO}${(await textsOfCode()).join('')}`.match(/[\u2190-\u21ff\u2300-\u2bff\u{1f000}-\u{1faff}]/gu)
  return [...new Set(found)].sort()
}
