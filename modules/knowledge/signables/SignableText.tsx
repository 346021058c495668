import { Fragment, type ReactNode } from 'react'
import type { SignableBlock, SignablePart } from '~/packages/core/knowledge/signableDocument'
import { classes } from '~/shared/ui/classes'
import { safeLink } from '~/shared/ui/safeLink'

type Props = {
  blocks: SignableBlock[]
  /** What stands in the place of a field. */
  drawField: (key: string) => ReactNode
}

const looks: Partial<Record<SignableBlock['kind'], string>> = {
  p: 'my-3',
  blockquote: 'my-4 border-s-2 ps-4 text-muted-foreground',
  pre: 'my-4 overflow-x-auto rounded-md bg-muted px-4 py-3 font-mono text-sm',
}
const formats: Record<string, string> = {
  strong: 'font-semibold',
  em: 'italic',
  u: 'underline',
  s: 'line-through',
  code: 'rounded-xs bg-muted px-1 font-mono text-[.9em]',
}

/** Rows that follow each other are one table. */
function inTables(blocks: SignableBlock[]): SignableBlock[][] {
  const groups: SignableBlock[][] = []
  for (const block of blocks) {
    const last = groups.at(-1)
    if (block.kind === 'tr' && last?.[0]?.kind === 'tr' && !block.isHead) last.push(block)
    else groups.push([block])
  }
  return groups
}

/** A document that is signed, as text that flows at any width. */
export function SignableText({ blocks, drawField }: Props) {
  const draw = (parts: SignablePart[] = []) =>
    parts.map((part, place) => {
      // Nothing moves in a document.
      // oxlint-disable-next-line react/no-array-index-key
      if ('field' in part) return <Fragment key={place}>{drawField(part.field)}</Fragment>
      const look = classes(...part.formats.map((format) => formats[format]))
      const href = safeLink(part.link)
      const words = href ? (
        <a href={href} target="_blank" rel="noopener noreferrer" className="text-primary-text underline">
          {part.text}
        </a>
      ) : (
        part.text
      )
      return (
        // oxlint-disable-next-line react/no-array-index-key
        <span key={place} className={look || undefined}>
          {words}
        </span>
      )
    })
  return (
    <div className="text-base leading-relaxed wrap-anywhere whitespace-pre-wrap">
      {inTables(blocks).map((group, place) => (
        // oxlint-disable-next-line react/no-array-index-key
        <Block key={place} group={group} draw={draw} />
      ))}
    </div>
  )
}

function Block({ group, draw }: { group: SignableBlock[]; draw: (parts?: SignablePart[]) => ReactNode }) {
  const [block] = group
  if (!block) return null
  const { kind, cells, sign, depth } = block
  const [words] = cells
  if (kind === 'tr') return <Table rows={group} draw={draw} />
  if (kind === 'hr') return <hr className="my-6" />
  if (kind === 'h1') return <h2 className="heading mt-8 mb-3 text-2xl first:mt-0">{draw(words)}</h2>
  if (kind === 'h2') return <h3 className="heading mt-7 mb-2 text-xl">{draw(words)}</h3>
  if (kind === 'h3') return <h4 className="mt-5 mb-1 font-semibold">{draw(words)}</h4>
  if (kind === 'li') {
    return (
      <div className="my-1.5 flex gap-2" style={{ marginInlineStart: `${depth * 1.5}rem` }}>
        <span className="min-w-5 shrink-0 text-muted-foreground">{sign}</span>
        <span className="min-w-0 flex-1">{draw(words)}</span>
      </div>
    )
  }
  return <div className={looks[kind]}>{draw(words)}</div>
}

function Table({ rows, draw }: { rows: SignableBlock[]; draw: (parts?: SignablePart[]) => ReactNode }) {
  return (
    <div className="my-4 overflow-x-auto">
      <table className="w-full border-collapse text-sm">
        <tbody>
          {rows.map(({ cells, isHead }, place) => (
            // oxlint-disable-next-line react/no-array-index-key
            <tr key={place} className="border-b">
              {cells.map((cell, column) => {
                const Cell = isHead ? 'th' : 'td'
                return (
                  // oxlint-disable-next-line react/no-array-index-key
                  <Cell key={column} className={classes('py-2 pe-4 text-start align-top', isHead && 'font-semibold')}>
                    {draw(cell)}
                  </Cell>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
