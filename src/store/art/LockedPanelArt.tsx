/*
 * Draws a static padlocked panel marked SOON as one SVG. LockedPanelArt hands Drawing its
 * gradients and shapes but no outline, so Drawing adds neither a clip path nor a shine here. The
 * shapes are painted in the order written: ground shadow, panel with its dashed frame and lines,
 * then the padlock. The lock body comes after the shackle because it has to cover the shackle's
 * open ends, which run down to y 17 while the body starts at 15.6.
 */
import { Drawing, GroundShadow, LinearGradient, RadialGradient } from './Drawing'

/**
 * Joins the gradients to the shapes that use them. GroundShadow builds its own reference from this
 * prefix, bsg-ad-ground, so a gradient with exactly that suffix has to stay in the defs or the
 * shadow loses its fill.
 */
const ID_PREFIX = 'bsg-ad'

/** A dark panel with a padlock, for offers that are not available yet. */
export const LockedPanelArt = () => (
  <Drawing
    kind="ad"
    id={ID_PREFIX}
    defs={
      <>
        <RadialGradient
          id={`${ID_PREFIX}-ground`}
          stops={[
            [0, '#000', 0.7],
            [1, '#000', 0],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-panel`}
          stops={[
            [0, '#3a4a3a'],
            [0.5, '#1f2a1f'],
            [1, '#0a140a'],
          ]}
        />
        <LinearGradient
          id={`${ID_PREFIX}-lock`}
          stops={[
            [0, '#dff7e4'],
            [0.45, '#8fb89a'],
            [1, '#3c5a45'],
          ]}
        />
      </>
    }
  >
    <GroundShadow id={ID_PREFIX} y={66} rx={32} />
    <rect
      x="12"
      y="24"
      width="56"
      height="40"
      rx="5"
      fill={`url(#${ID_PREFIX}-panel)`}
      stroke="#b6f6c4"
      strokeWidth="0.8"
    />
    <path d="M17 25.2H63" stroke="#e6ffec" strokeWidth="0.5" opacity="0.5" />
    <rect
      x="16"
      y="28"
      width="48"
      height="32"
      rx="3"
      fill="none"
      stroke="#b6f6c4"
      strokeWidth="0.6"
      strokeDasharray="2.4 1.8"
      opacity="0.6"
    />
    <path
      d="M22 38H58M22 43H58M22 48H44"
      stroke="#b6f6c4"
      strokeWidth="1.4"
      strokeDasharray="4 2"
      strokeLinecap="round"
      opacity="0.4"
    />
    <text
      x="40"
      y="57.6"
      textAnchor="middle"
      fill="#c9f8d4"
      fontFamily="var(--font-display)"
      fontSize="6.4"
      fontWeight="700"
      letterSpacing="1"
    >
      SOON
    </text>
    <path d="M33.6 17V11.6A6.4 6.4 0 0 1 46.4 11.6V17" fill="none" stroke="#20352a" strokeWidth="4" />
    <path d="M33.6 17V11.6A6.4 6.4 0 0 1 46.4 11.6V17" fill="none" stroke="#b9d9c2" strokeWidth="2.6" />
    <rect
      x="29"
      y="15.6"
      width="22"
      height="16.4"
      rx="3.2"
      fill={`url(#${ID_PREFIX}-lock)`}
      stroke="#16281d"
      strokeWidth="0.7"
    />
    <path d="M31.6 17.6H48.4" stroke="#fff" strokeWidth="0.7" strokeLinecap="round" opacity="0.8" />
    <path d="M40 20.4A2.1 2.1 0 0 0 38.9 24.3L38.3 27.8H41.7L41.1 24.3A2.1 2.1 0 0 0 40 20.4Z" fill="#10221a" />
  </Drawing>
)
