/** The gold lock on a card that is still hidden. */
export function PreviewLock({ size = 52 }: { size?: number }) {
  // The shapes use the fixed 52-unit viewBox, so size scales the whole drawing. Later shapes cover
  // earlier ones: the gold circle of radius 23.5 leaves a dark rim of 1.5 units.
  return (
    <svg className="vp-lock" width={size} height={size} viewBox="0 0 52 52" aria-hidden="true">
      <circle cx={26} cy={26} r={25} fill="#3a2606" />
      <circle cx={26} cy={26} r={23.5} fill="#e8c05e" />
      <circle cx={26} cy={26} r={19.5} fill="#f6dc90" stroke="#a87820" strokeWidth={1.2} />
      <path d="M19.5 25v-4.5a6.5 6.5 0 0 1 13 0V25" fill="none" stroke="#2c1c05" strokeWidth={3.4} />
      <rect x={15.5} y={24} width={21} height={14.5} rx={3} fill="#2c1c05" />
      <path d="M26 28.2a2.3 2.3 0 0 1 1.2 4.2V35h-2.4v-2.6a2.3 2.3 0 0 1 1.2-4.2z" fill="#f6dc90" />
    </svg>
  )
}
