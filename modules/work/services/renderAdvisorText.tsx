import type { ReactNode } from 'react'

/** Words between two stars are bold. */
const inline = (text: string): ReactNode[] =>
  text
    .split(/\*\*(.+?)\*\*/g)
    .map((piece, index) => (index % 2 === 1 ? <b key={`${index}${piece}`}>{piece}</b> : piece))

function renderLine(line: string): ReactNode {
  if (!line) return <div className="h-2" />
  const [, heading] = /^#{1,4}\s+(.+)$/.exec(line) ?? []
  if (heading) return <p className="mt-2 font-semibold">{inline(heading)}</p>
  const [, bullet] = /^\s*[-*]\s+(.+)$/.exec(line) ?? []
  const [, number, step] = /^\s*(\d+)\.\s+(.+)$/.exec(line) ?? []
  const rest = bullet ?? step
  if (!rest) return <p>{inline(line)}</p>
  return (
    <p className="flex gap-2">
      <span className="tnum shrink-0 text-muted-foreground">{bullet ? '•' : `${number}.`}</span>
      <span className="min-w-0">{inline(rest)}</span>
    </p>
  )
}

/** An answer of the advisor, line by line. */
export const renderAdvisorText = (text: string): ReactNode =>
  text
    .replaceAll('\r', '')
    .split('\n')
    // Lines have no other name than their place.
    // oxlint-disable-next-line react/no-array-index-key
    .map((line, index) => <div key={index}>{renderLine(line.trimEnd())}</div>)
