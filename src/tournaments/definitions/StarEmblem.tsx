export const StarEmblem = () => (
  <svg viewBox="0 0 24 24" className="tour-emblem" aria-hidden="true">
    <path d="m12 4 2.4 5.4 5.6.6-4.3 3.8 1.3 5.7-5-3-5 3 1.3-5.700L4 10l5.6-.600Z" />
  </svg>
)
