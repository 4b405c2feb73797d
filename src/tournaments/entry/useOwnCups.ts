import { useEffect, useRef } from 'react'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import type { DrawnCups } from '../liveBracket/useDrawnCups'
import { fetchOwnCups, type OwnCups, type OwnPart, ownPartIn } from './ownCups'

const LOOK_AGAIN_MS = 60_000

type Own = { partIn: (slug: string) => OwnPart; reload: () => void }

/** Loads the player's tournament entries, and loads them again when a cup changes. */
export function useOwnCups(who: WhoPlays, cups: DrawnCups | undefined): Own {
  const answer = useBackendCall<OwnCups>(memberId(who), () => fetchOwnCups(), { everyMs: LOOK_AGAIN_MS })
  const { reload } = answer
  const known = useRef(cups)
  useEffect(() => {
    // A changed cup may affect the player's entry. The first loaded value is not a change.
    if (known.current && cups !== known.current) reload()
    known.current = cups
  }, [cups, reload])
  return { partIn: (slug) => ownPartIn(slug, who.kind, answer), reload }
}
