/*
 * Draws the surface of the table as three layers: the outer table, the artboard and a vignette.
 * The size of the viewport determines the scale of the artboard, which `useArtboardFit` writes
 * directly into the element's style. The tier is passed to the style sheets as a data attribute,
 * while a deck's colours are inline variables that take precedence over them. Children receive the
 * viewport's ref through a context, so that they can set flags on that element.
 */
import { memo, type ReactNode, useEffect, useRef } from 'react'
import { installCardFaceDefs } from '../../cardart/faces/cardFaceDefs'
import { FeltOrnament } from '../../cardart/felt/FeltOrnament'
import type { TableTierId } from '../../economy/catalogues/tableTiers'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { prefixedVariables } from '../profile/prefixedVariables'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { deckColours } from './deckColours'
import { TableElementContext } from './stageFlags'
import type { TablePoint } from './tableGeometry'
import { useArtboardFit } from './useArtboardFit'
import '../table.css'
import '../frame/TableFrame.css'
import '../tableParts.css'
import './PlayTableStage.css'

/**
 * Defined outside the component, so that its identity stays the same between renders. `then` picks
 * the named export from the loaded module.
 */
const SPECTATOR = lazyComponent(() => import('./SpectatorPill').then((m) => m.SpectatorPill))

interface PlayTableStageProps {
  reducedMotion: boolean
  /** The point on the artboard from which cards are dealt: the position of the dealer. */
  dealerXY?: TablePoint | null
  deckId?: string
  tableTier?: TableTierId
  isSpectator?: boolean
  /**
   * Does not include the viewer; the pill adds 1 for them.
   */
  otherSpectatorCount?: number
  children?: ReactNode
}

/**
 * The surface of the table, without cards and players. Everything on the table is part of one artboard, which is scaled
 * as a whole.
 */
export function PlayTableStage(props: PlayTableStageProps) {
  const {
    reducedMotion,
    dealerXY,
    deckId,
    tableTier = 'classic_felt',
    isSpectator,
    otherSpectatorCount,
    children,
  } = props
  const cx = useCx()
  const { classPrefix } = useRuleProfile()
  const viewport = useRef<HTMLDivElement>(null)
  const artboard = useRef<HTMLDivElement>(null)
  useArtboardFit(viewport, artboard)
  // The empty list makes this run once per mount, after a frame, so that the preparation does not
  // delay the first paint. The result of `afterFrame` becomes the cleanup of the effect.
  useEffect(() => afterFrame(prepareCards), [])
  // Undefined without a deck, for an unknown id and for the default deck. Both style attributes
  // then contain no deck colours.
  const colours = deckColours(deckId)
  // React omits attributes that are undefined, so `data-deck` and `data-spectator` exist only when
  // they apply. `data-reduced-motion` is present in both cases, as 1 or 0.
  return (
    <div
      ref={viewport}
      className={cx('pt-stage')}
      data-testid="game-viewport"
      data-deck={deckId || undefined}
      data-table-theme={tableTier}
      data-spectator={isSpectator ? 'true' : undefined}
      data-watched=""
      style={colours?.outerTable}
    >
      <OuterTable />
      <div
        ref={artboard}
        className={cx('pt-artboard')}
        data-testid="gameplay-table-shell"
        data-table-theme={tableTier}
        data-reduced-motion={reducedMotion ? '1' : '0'}
        style={{ ...colours?.artboard, ...(dealerXY && dealOrigin(dealerXY, classPrefix)) }}
      >
        <Felt />
        {isSpectator && <LazyExtra code={SPECTATOR} props={{ otherSpectatorCount }} />}
        <TableElementContext value={viewport}>{children}</TableElementContext>
      </div>
      <div className={cx('pt-vignette')} aria-hidden="true" />
    </div>
  )
}

/**
 * Loads the card art and the font with the suits in advance. Otherwise the first deal and the first trick would be
 * delayed.
 */
function prepareCards(): void {
  installCardFaceDefs()
  // The text argument matters, because the browser loads only the font faces that cover these
  // characters. The `?.` covers environments without a font API, and the `catch` keeps a failed
  // download from becoming an unhandled rejection.
  document.fonts?.load('16px Signs', '♠').catch(() => undefined)
}

/**
 * With the prefix `k29-pt-`, the point (94, 201) gives `--k29-pt-deal-x: 94px`.
 */
const dealOrigin = ({ x, y }: TablePoint, prefix: string) =>
  prefixedVariables(prefix, { '--pt-deal-x': `${x}px`, '--pt-deal-y': `${y}px` })

/**
 * Has no props, so `memo` skips it when the stage renders again, for example for new children.
 */
const OuterTable = memo(function OuterTable() {
  const cx = useCx()
  return (
    <div className={cx('pt-outer-table')} aria-hidden="true">
      <div className={cx('pt-outer-table__top')} />
    </div>
  )
})

/**
 * The letter and the numeral come from the rule profile and not from props, so `memo` can skip the
 * ornament whenever only the stage changes.
 */
const Felt = memo(function Felt() {
  const cx = useCx()
  const { feltLetter, feltNumeral } = useRuleProfile()
  return (
    <>
      <div className={cx('pt-felt-bezel')} aria-hidden="true" />
      <div className={cx('pt-felt')} aria-hidden="true">
        <FeltOrnament letter={feltLetter} numeral={feltNumeral} />
      </div>
    </>
  )
})
