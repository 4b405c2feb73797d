import './controls.css'

/** A turning ring beside words that say what is awaited. */
export const Spinner = () => <span className="v-spinner" aria-hidden="true" />
