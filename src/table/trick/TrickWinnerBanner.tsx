/*
 * Announces who won a trick, addressing the local player as "You" and others by name.
 */
import { useCx } from '../profile/useCx'
import './trickNotes.css'

interface TrickWinnerBannerProps {
  /** The winner's display name. */
  winner: string
  trickNumber: number
  isLocal: boolean
}

export function TrickWinnerBanner({ winner, trickNumber, isLocal }: TrickWinnerBannerProps) {
  const cx = useCx()
  // The name has its own element so that `translate="no"` covers it alone and the words around it
  // can still be translated.
  return (
    <div className={cx('pt-note pt-plate pt-trick-winner')} data-testid="trick-winner-banner">
      {isLocal ? (
        `You won trick ${trickNumber}`
      ) : (
        <>
          <span className={cx('pt-trick-winner__name v-line')} translate="no">
            {winner}
          </span>
          {` wins trick ${trickNumber}`}
        </>
      )}
    </div>
  )
}
