import { Square, SquareCheck } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import type { SignableBlock, SignablePart } from '~/packages/core/knowledge/signableDocument'
import { classes } from '~/shared/ui/classes'
import { safeLinkOrContact } from '~/shared/ui/safeLink'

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

const headings: Partial<Record<SignableBlock['kind'], { level: number; look: string }>> = {
  h1: { level: 2, look: 'heading mt-8 mb-3 text-2xl first:mt-0' },
  h2: { level: 3, look: 'heading mt-7 mb-2 text-xl' },
  h3: { level: 4, look: 'mt-5 mb-1 font-semibold' },
}

const boxes: Partial<Record<string, typeof Square>> = { '[x]': SquareCheck, '[ ]': Square }

function ItemSign({ sign = '' }: Pick<SignableBlock, 'sign'>) {
  const Box = boxes[sign]
  return (
    <span className="min-w-5 shrink-0 text-muted-foreground">
      {Box && <Box size={16} className="mt-1.25" aria-hidden />}
      <span className={Box && 'sr-only'}>{sign}</span>
    </span>
  )
}

type Group = { blocks: SignableBlock[]; level: number }

/** Rows that follow each other are one table. Headings leave out no level, whatever sizes their writer chose. */
function inGroups(blocks: SignableBlock[]): Group[] {
  const groups: Group[] = []
  let above = 1
  for (const block of blocks) {
    const last = groups.at(-1)?.blocks
    if (block.kind === 'tr' && last?.[0]?.kind === 'tr' && !block.isHead) last.push(block)
    else {
      const level = headings[block.kind]?.level
      if (level) above = Math.min(level, above + 1)
      groups.push({ blocks: [block], level: above })
    }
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
      const href = safeLinkOrContact(part.link)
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
      {inGroups(blocks).map((group, place) => (
        // oxlint-disable-next-line react/no-array-index-key
        <Block key={place} {...group} draw={draw} />
      ))}
    </div>
  )
}

function Block({ blocks, level, draw }: Group & { draw: (parts?: SignablePart[]) => ReactNode }) {
  const [block] = blocks
  if (!block) return null
  const { kind, cells, sign, depth } = block
  const [words] = cells
  if (kind === 'tr') return <Table rows={blocks} draw={draw} />
  if (kind === 'hr') return <hr className="my-6" />
  const heading = headings[kind]
  if (heading) {
    const Heading = level === 2 ? 'h2' : level === 3 ? 'h3' : 'h4'
    return <Heading className={heading.look}>{draw(words)}</Heading>
  }
  if (kind === 'li') {
    return (
      <div className="my-1.5 flex gap-2" style={{ marginInlineStart: `${depth * 1.5}rem` }}>
        <ItemSign sign={sign} />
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
