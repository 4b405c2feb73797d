import { visibleText } from './visibleText'

export const LONGEST_CHAT_TEXT = 160
/** How many messages of a table are kept, by the server and by its pages. */
export const LONGEST_CHAT_LOG = 200

/** What somebody wrote or pasted, as everybody at the table will read it. */
export const writtenChatText = (draft: string): string => visibleText(draft.replace(/\p{Cc}+/gu, ' ')).trim()

/** The text as it is sent; null for one that no table takes. */
export function cleanChatText(text: string): string | null {
  const clean = visibleText(text).trim()
  const isFit = clean.length >= 1 && clean.length <= LONGEST_CHAT_TEXT && !holdsControlCharacter(clean)
  return isFit ? clean : null
}

function holdsControlCharacter(text: string): boolean {
  return Array.from(text).some((character) => character < ' ' || character === '\u007f')
}
