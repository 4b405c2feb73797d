type ColumnHeaderProps = { emblem: string; eyebrow: string; title: string; line: string; testId: string }

export function ColumnHeader({ emblem, eyebrow, title, line, testId }: ColumnHeaderProps) {
  return (
    <header className="private-table-header" data-testid={testId}>
      <span className="private-table-emblem" aria-hidden="true">
        {emblem}
      </span>
      <div>
        <span className="private-table-eyebrow">{eyebrow}</span>
        <h2>{title}</h2>
        <p>{line}</p>
      </div>
    </header>
  )
}
