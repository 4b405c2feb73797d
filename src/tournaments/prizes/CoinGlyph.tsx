import './CoinGlyph.css'

/** A small gold coin for amounts. */
export const CoinGlyph = () => <i className="coin-glyph" aria-hidden="true" />
