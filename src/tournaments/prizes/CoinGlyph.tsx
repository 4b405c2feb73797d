import './CoinGlyph.css'

/** A small gold coin beside an amount. */
export const CoinGlyph = () => <i className="coin-glyph" aria-hidden="true" />
