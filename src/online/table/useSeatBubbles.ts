/*
 * Turns chat and reaction frames from the socket into short-lived bubbles, at most one per seat.
 * Incoming frames and the player's own reactions both end in `showBubble`, which replaces the
 * seat's bubble and starts a timer that removes it. `react` sends a reaction and shows it without
 * waiting for a frame.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { isSeatId, type SeatId } from '../../engine/rules/seats'
import { isRematchControlGlyph } from '../../engine/wire/rematch'
import type { SeatChatEntry } from '../../table/play/SeatBubbles'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'

const CHAT_MS = 5000
const REACTION_MS = 2500
/**
 * An unreadable `sentAt` gives NaN, which fails the age comparison, so that message gets no bubble
 * either.
 */
const MAX_MESSAGE_AGE_MS = 20_000

/** The latest message or reaction of each seat, which disappears after a few seconds. */
export function useSeatBubbles(socket: GameSocket, roomId: string, mySeat: SeatId) {
  const { sendReaction } = socket
  const [bubbles, setBubbles] = useState<readonly SeatChatEntry[]>([])
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>())
  const reactions = useRef(0)

  const showBubble = useCallback((bubble: SeatChatEntry, ms: number) => {
    setBubbles((bubbles) => [...bubbles.filter(({ playerId }) => playerId !== bubble.playerId), bubble])
    const timer = setTimeout(() => {
      timers.current.delete(timer)
      // Removal goes by key, not by seat. If a second message replaces the first after 3 s, the
      // first timer finds no match at 5 s, and the second message stays until 8 s.
      setBubbles((bubbles) => bubbles.filter(({ key }) => key !== bubble.key))
    }, ms)
    timers.current.add(timer)
  }, [])

  const showReaction = useCallback(
    (playerId: SeatId, reactionGlyph: string) => {
      // The counter keeps the keys distinct when a seat reacts twice, so the first timer cannot
      // remove the second bubble early.
      reactions.current += 1
      showBubble({ playerId, reactionGlyph, key: `reaction-${playerId}-${reactions.current}` }, REACTION_MS)
    },
    [showBubble],
  )

  useSocketFrames(socket, ({ chat, reaction }) => {
    const speaker = chat?.fromPlayerId
    // Older messages, received after a reconnect, are shown only in the chat.
    if (chat && isSeatId(speaker) && Date.now() - Date.parse(chat.sentAt) < MAX_MESSAGE_AGE_MS) {
      showBubble({ playerId: speaker, text: chat.text, key: `chat-${speaker}-${chat.chatId}` }, CHAT_MS)
    }
    const sender = reaction?.fromPlayerId
    // The player's own reactions are skipped here, because they were shown when the player sent them.
    if (reaction && isSeatId(sender) && sender !== mySeat && !isRematchControlGlyph(reaction.glyph)) {
      showReaction(sender, reaction.glyph)
    }
  })

  useEffect(() => {
    // The set is changed in place, so the cleanup also reaches timers that start after this effect
    // has run.
    const runningTimers = timers.current
    return () => {
      for (const timer of runningTimers) clearTimeout(timer)
    }
  }, [])

  const react = useCallback(
    (glyph: string) => {
      if (sendReaction(roomId, glyph)) showReaction(mySeat, glyph)
    },
    [mySeat, roomId, sendReaction, showReaction],
  )
  return { bubbles, react }
}
