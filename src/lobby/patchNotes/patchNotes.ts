/*
 * Holds the release notes and remembers which version the player has read. Storage keeps a single
 * version, and a note counts as unread when its version differs from that one. The dialog takes a
 * note from here and writes its version back on closing.
 */
import type { AchievementTier } from '../../accounts/career/achievements'
import { readText, writeText } from '../../shell/storage/storage'

export type PatchNote = {
  readonly id: string
  /**
   * Compared as exact text with the stored version, so a new note needs a new version to count as
   * unread.
   */
  readonly version: string
  /** Month and year, such as "June 2026". */
  readonly releasedAt: string
  readonly title: string
  readonly highlights: readonly PatchNoteHighlight[]
}

export type PatchNoteHighlight = {
  /**
   * Used as the React key and in test ids, so it has to be unique within its note.
   */
  readonly id: string
  readonly glyph: string
  readonly headline: string
  readonly body: string
  readonly tier: AchievementTier
}

/** Newest first. */
export const PATCH_NOTES: readonly PatchNote[] = Object.freeze([
  {
    id: 'v1.6.7-tier3-release',
    version: '1.6.7',
    releasedAt: 'May 2026',
    title: 'Premium Edition',
    highlights: [
      {
        id: 'h1',
        glyph: '♛',
        headline: 'Trophy Cabinet',
        body: 'Every achievement has its place and lights up when earned.',
        tier: 'royal',
      },
      {
        id: 'h2',
        glyph: '✦',
        headline: 'Daily Streak Calendar',
        body: 'Seven days of growing coins, the most on day seven.',
        tier: 'gold',
      },
      {
        id: 'h3',
        glyph: '◆',
        headline: 'Match Pacing Options',
        body: 'Computer players think fast, standard or slow, as you like.',
        tier: 'silver',
      },
      {
        id: 'h4',
        glyph: '★',
        headline: 'Cinematic Match Moments',
        body: 'Trump openings and match endings get scenes of their own.',
        tier: 'gold',
      },
      {
        id: 'h5',
        glyph: '⚜',
        headline: 'Tier Identity',
        body: 'Each rank has its own emblem, and promotions are celebrated.',
        tier: 'royal',
      },
    ],
  },
])

const SEEN_KEY = 'velmora304.patchNotesSeen.v1'

/**
 * Relies on the newest note being first. An empty list gives null.
 */
export const latestPatchNote = (): PatchNote | null => PATCH_NOTES[0] ?? null

const readSeenPatchVersion = (): string => readText(SEEN_KEY) ?? ''

/**
 * Tests for a difference, not for a later version: with '1.6.6' stored, '1.6.7' is unread, and
 * with '1.6.7' stored, '1.6.6' would be.
 */
export const isPatchNoteUnseen = (version: string): boolean => version !== '' && version !== readSeenPatchVersion()

/**
 * Replaces the version stored before. `void` drops the result of the write.
 */
export const markPatchNotesSeen = (version: string): void => void writeText(SEEN_KEY, version)
