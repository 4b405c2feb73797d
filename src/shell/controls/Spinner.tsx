import './controls.css'

/** A rotating ring, shown next to a text that describes the loading. */
export const Spinner = () => <span className="v-spinner" aria-hidden="true" />
