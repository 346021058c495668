import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import type { Refusal, RefusalReason } from '~/packages/core/customers/importRows'
import { useRowsInView } from '~/shared/ui/useRowsInView'

const rowHeight = 40

type Props = { refusals: Refusal[]; /** Lines have numbers there; records of a list have a place. */ isFile: boolean }

/** Each line that could not come in, with the reason. */
export function RefusedLines({ refusals, isFile }: Props) {
  const { t } = useTranslation('crm')
  const scroller = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller, count: refusals.length, rowHeight })
  const reasons: Record<RefusalReason, string> = {
    nameless: t('import.nameless', 'Without a name'),
    email: t('import.badEmail', 'The email address is not complete'),
  }
  return (
    <section aria-labelledby="refused-lines">
      <h3 id="refused-lines" className="mb-1.5 text-sm font-medium">
        {t('import.refused', 'Could not come in')}
      </h3>
      <div ref={scroller} className="max-h-60 overflow-y-auto rounded-md border">
        <ul style={style}>
          {refusals.slice(first, end).map(({ line, name, reason }) => (
            <li
              key={line}
              className="flex h-10 items-center gap-3 border-b border-border/70 px-3 text-sm last:border-0"
            >
              <span className="tnum w-20 shrink-0 text-subtle-foreground">
                {isFile ? t('import.line', 'Line {{line}}', { line }) : t('import.place', 'No. {{line}}', { line })}
              </span>
              <span className="min-w-0 flex-1 truncate">{name || '—'}</span>
              <span className="shrink-0 text-xs text-muted-foreground">{reasons[reason]}</span>
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}
