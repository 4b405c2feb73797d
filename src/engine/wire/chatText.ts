import { visibleText } from './visibleText'

export const MAX_CHAT_LENGTH = 160
/** Number of chat messages per table that the server and the browsers keep. */
export const MAX_CHAT_MESSAGES = 200

/** Returns the text that a player has typed or pasted, in the form in which the other players will see it. */
export const normalizeChatText = (draft: string): string => visibleText(draft.replace(/\p{Cc}+/gu, ' ')).trim()

/** Returns the text to send; null if the server would reject it. */
export function cleanChatText(text: string): string | null {
  const clean = visibleText(text).trim()
  const isValid = clean.length >= 1 && clean.length <= MAX_CHAT_LENGTH && !holdsControlCharacter(clean)
  return isValid ? clean : null
}

function holdsControlCharacter(text: string): boolean {
  return Array.from(text).some((character) => character < ' ' || character === '\u007f')
}
