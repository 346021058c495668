import { useId, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRowsInView } from '~/shared/ui/useRowsInView'

const rowHeight = 40

type Props = {
  title: string
  lines: { line: number; name: string; reason: string }[]
  /** "No. 7" in place of "Line 7", where they come from no file; empty where the place says nothing. */
  placeOf?: (line: number) => string
}

/** Each line that cannot come in, with the reason. */
export function RefusedLines({ title, lines, placeOf }: Props) {
  const { t } = useTranslation('common')
  const id = useId()
  const scroller = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller, count: lines.length, rowHeight })
  return (
    <section aria-labelledby={id}>
      <h3 id={id} className="mb-1.5 text-sm font-medium">
        {title}
      </h3>
      <div ref={scroller} className="max-h-60 overflow-y-auto rounded-md border">
        <ul style={style}>
          {lines.slice(first, end).map(({ line, name, reason }) => (
            <li
              key={line}
              className="flex h-10 items-center gap-3 border-b border-border/70 px-3 text-sm last:border-0"
            >
              <span className="tnum w-20 shrink-0 text-subtle-foreground empty:hidden">
                {placeOf?.(line) ?? t('import.line', 'Line {{line}}', { line })}
              </span>
              <span dir="auto" className="min-w-0 flex-1 truncate">
                {name || '—'}
              </span>
              <span className="shrink-0 text-xs text-muted-foreground">{reason}</span>
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}
