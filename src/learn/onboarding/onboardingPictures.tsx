const LEAF_ANGLES = Array.from({ length: 14 }, (_, index) => (index * 360) / 14)
const CROWN_TIPS = [
  [41, 50],
  [50, 43],
  [60, 38],
  [70, 43],
  [79, 50],
] as const

/** A crown within a wreath of gold leaves. */
export const OnboardingLaurelCrown = () => (
  <svg
    className="claim-crown"
    viewBox="0 0 120 120"
    role="img"
    aria-label="Tutorial complete"
    data-testid="onboarding-laurel-crown"
  >
    <circle cx="60" cy="60" r="58" fill="#04120c" fillOpacity=".8" />
    {LEAF_ANGLES.map((angle) => (
      <path
        key={angle}
        d="M60 4c6 5 8 12 4 19-8-3-10-11-4-19Z"
        fill="url(#cinema-gold)"
        transform={`rotate(${angle} 60 60) rotate(38 60 14)`}
      />
    ))}
    <circle cx="60" cy="60" r="34" fill="url(#cinema-felt)" stroke="url(#cinema-gold)" strokeWidth="2.4" />
    <path d="m41 52 7 10 3-16 9 14V41v19l9-14 3 16 7-10-4 21H45Z" fill="url(#cinema-gold)" />
    <path d="M45 71 41 51l9 9 .5-15L60 58V40v18l9.5-13 .5 15 9-9-4 20Z" fill="url(#cinema-gold)" />
    {CROWN_TIPS.map(([x, y]) => (
      <circle key={x} cx={x} cy={y} r="2.6" fill="#fffaf0" />
    ))}
    <rect x="44" y="73" width="32" height="5" rx="2" fill="url(#cinema-gold)" />
    <path d="m60 62 4 4.5-4 4.5-4-4.5Z" fill="#c22a35" stroke="#ffd9cf" strokeWidth=".6" />
  </svg>
)

const monogram = { fontFamily: 'var(--font-display)', fontWeight: 700, textAnchor: 'middle' } as const

export const OnboardingCoinIcon = () => (
  <svg viewBox="0 0 48 48" aria-hidden="true">
    <circle cx="24" cy="24" r="21" fill="url(#cinema-gold)" stroke="#7a5212" />
    <circle cx="24" cy="24" r="16.5" fill="none" stroke="#8a6418" strokeWidth="1.2" />
    <text x="24" y="31.5" fontSize="21" fill="#5b3a0a" style={monogram}>
      V
    </text>
  </svg>
)

export const OnboardingXpIcon = () => (
  <svg viewBox="0 0 48 48" aria-hidden="true">
    <path
      d="m24 2.5 6.3 13.6 14.9 1.9-11 10.2 2.9 14.7L24 35.6l-13.1 7.3 2.9-14.7-11-10.2 14.9-1.9Z"
      fill="url(#cinema-gold)"
      stroke="#7a5212"
      strokeLinejoin="round"
    />
    <text x="24" y="29.5" fontSize="12.5" fill="#5b3a0a" style={monogram}>
      XP
    </text>
  </svg>
)

export const OnboardingCardBackIcon = () => (
  <svg viewBox="0 0 48 48" aria-hidden="true">
    <rect
      x="8"
      y="2"
      width="32"
      height="44"
      rx="5"
      fill="url(#cinema-felt)"
      stroke="url(#cinema-gold)"
      strokeWidth="2"
    />
    <rect x="12" y="6" width="24" height="36" rx="2.5" fill="none" stroke="#e9be5a" strokeOpacity=".45" />
    {/* Safari shifts the gradient of a text that is far from the origin. */}
    <text transform="translate(24 25)" fontSize="15" fill="url(#cinema-gold)" style={monogram}>
      V
    </text>
    <path d="M16.5 28.5h15" stroke="#e9be5a" />
    <text transform="translate(24 37)" fontSize="8" fill="url(#cinema-gold)" style={monogram}>
      304
    </text>
  </svg>
)
