/** Coin icon for prices, in the size of the surrounding text. */
export const CoinIcon = () => (
  <svg viewBox="0 0 16 16" width="1em" height="1em" aria-hidden="true" focusable="false" className="coin-sign">
    <circle cx="8" cy="8" r="7.5" fill="#8a6418" />
    <circle cx="8" cy="8" r="6.6" fill="#f1d27a" />
    <circle cx="8" cy="8" r="4.6" fill="#d9a93e" stroke="#8a6418" strokeWidth="0.7" />
    <path d="M5.7 5.6 8 10.6l2.3-5" fill="none" stroke="#5a3f0c" strokeWidth="1.5" strokeLinejoin="round" />
  </svg>
)
