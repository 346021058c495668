import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import type { DelimitedTable } from '~/shared/records/parseDelimitedText'
import { Select } from '~/shared/ui/Select'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { allFields, fieldNames, fieldsTwice, type ColumnField, type Refusal } from './ticketImport'

type Props = {
  table: DelimitedTable
  fields: ColumnField[]
  onFields: (fields: ColumnField[]) => void
  ready: { rows: unknown[]; refusals: Refusal[] } | undefined
}

/** Which column fills which field, and which lines could not come in. */
export function MatchColumns({ table, fields, onFields, ready }: Props) {
  const { t } = useTranslation('support')
  const twice = fieldsTwice(fields)
  const options = [
    { value: 'skip' as const, label: t('import.skip', 'Leave out') },
    ...allFields.map((field) => ({ value: field, label: t(fieldNames[field].key, fieldNames[field].english) })),
  ]
  return (
    <div className="grid gap-5">
      <ul aria-label={t('import.columns', 'Columns')} className="divide-y border-y">
        {table.headers.map((header, place) => {
          const title = header || t('import.column', 'Column {{number}}', { number: place + 1 })
          const samples = table.rawRows.slice(0, 50).flatMap((row) => row[place]?.trim().slice(0, 60) || [])
          return (
            // oxlint-disable-next-line react/no-array-index-key -- two columns may have the same name
            <li key={place} className="grid items-start gap-x-4 gap-y-1.5 py-2.5 sm:grid-cols-[1fr_15rem]">
              <span className="min-w-0 text-sm">
                <span className="block truncate font-medium">{title}</span>
                <span dir="auto" className="block truncate text-xs text-muted-foreground">
                  {[...new Set(samples)].slice(0, 3).join(' · ') || '—'}
                </span>
              </span>
              <Select
                label={t('import.fills', '{{column}} fills', { column: title })}
                hideLabel
                options={options}
                value={fields[place] ?? 'skip'}
                onChange={(field) => onFields(fields.with(place, field))}
                problem={
                  twice.has(fields[place] ?? 'skip')
                    ? t('import.twice', 'Another column fills this field, too')
                    : undefined
                }
              />
            </li>
          )
        })}
      </ul>
      {!fields.includes('subject') && (
        <p role="alert" className="text-sm text-amber-text">
          {t('import.noSubject', 'Choose the column that says what each ticket is about')}
        </p>
      )}
      {ready && ready.refusals.length > 0 && <FaultyLines refusals={ready.refusals} />}
    </div>
  )
}

const rowHeight = 36

function FaultyLines({ refusals }: { refusals: Refusal[] }) {
  const { t } = useTranslation('support')
  const scroller = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller, count: refusals.length, rowHeight })
  const reasons: Record<Refusal['reason'], string> = {
    subject: t('import.fault.subject', 'No subject'),
    status: t('import.fault.status', 'Unknown status'),
    priority: t('import.fault.priority', 'Unknown priority'),
    email: t('import.fault.email', 'No complete email address'),
    day: t('import.fault.day', 'No day that can be read'),
    width: t('import.fault.width', 'More cells than columns'),
  }
  return (
    <section aria-labelledby="faulty-lines">
      <h3 id="faulty-lines" className="mb-1.5 text-sm font-medium">
        {t('import.faulty', {
          count: refusals.length,
          defaultValue_one: '{{count}} line cannot come in',
          defaultValue_other: '{{count}} lines cannot come in',
        })}
      </h3>
      <div ref={scroller} className="max-h-54 overflow-y-auto rounded-md border">
        <ul style={style}>
          {refusals.slice(first, end).map(({ line, reason, value }) => (
            <li key={line} className="flex h-9 items-center gap-3 border-b px-3 text-sm last:border-0">
              <span className="tnum w-20 shrink-0 text-subtle-foreground">
                {t('import.line', 'Line {{line}}', { line })}
              </span>
              <span dir="auto" className="min-w-0 flex-1 truncate">
                {value || '—'}
              </span>
              <span className="shrink-0 text-xs text-muted-foreground">{reasons[reason]}</span>
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}
