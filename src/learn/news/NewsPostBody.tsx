/**
 * Renders plain text as paragraphs split at blank lines; a block becomes a list only if every line
 * starts with the marker.
 */
const LIST_MARKER = '- '

export const NewsPostBody = ({ body }: { body: string }) =>
  body.split(/\n{2,}/).map((block, index) => {
    const lines = block.split('\n')
    if (!lines.every((line) => line.startsWith(LIST_MARKER))) return <p key={index}>{block}</p>
    return (
      <ul key={index}>
        {lines.map((line) => (
          <li key={line}>{line.slice(LIST_MARKER.length)}</li>
        ))}
      </ul>
    )
  })
