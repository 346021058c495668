import { useTranslation } from 'react-i18next'
import { ColumnMatch } from '~/shared/records/ColumnMatch'
import type { DelimitedTable } from '~/shared/records/parseDelimitedText'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { allFields, fieldNames, fieldsTwice, type ColumnField, type Refusal } from './ticketImport'

type Props = {
  table: DelimitedTable
  fields: ColumnField[]
  onFields: (fields: ColumnField[]) => void
  ready: { rows: unknown[]; refusals: Refusal[] } | undefined
}

const samplesOf = ({ rawRows }: DelimitedTable, place: number) =>
  [...new Set(rawRows.slice(0, 50).flatMap((row) => row[place]?.trim().slice(0, 60) || []))].slice(0, 3)

/** Which column fills which field, and which lines could not come in. */
export function MatchColumns({ table, fields, onFields, ready }: Props) {
  const { t } = useTranslation('support')
  const twice = fieldsTwice(fields)
  const options = [
    { value: 'skip' as const, label: t('import.skip', 'Leave out') },
    ...allFields.map((field) => ({ value: field, label: t(fieldNames[field].key, fieldNames[field].english) })),
  ]
  const reasons: Record<Refusal['reason'], string> = {
    subject: t('import.fault.subject', 'No subject'),
    status: t('import.fault.status', 'Unknown status'),
    priority: t('import.fault.priority', 'Unknown priority'),
    email: t('import.fault.email', 'No complete email address'),
    day: t('import.fault.day', 'No day that can be read'),
    width: t('import.fault.width', 'More cells than columns'),
  }
  const refusals = ready?.refusals ?? []
  return (
    <div className="grid gap-5">
      <ul aria-label={t('import.columns', 'Columns')} className="divide-y border-y">
        {table.headers.map((name, place) => {
          const field = fields[place] ?? 'skip'
          return (
            <ColumnMatch
              // oxlint-disable-next-line react/no-array-index-key -- two columns may have the same name
              key={place}
              place={place}
              name={name}
              samples={samplesOf(table, place)}
              fields={options}
              value={field}
              isTwice={twice.has(field)}
              onChange={(next) => onFields(fields.with(place, next))}
            />
          )
        })}
      </ul>
      {!fields.includes('subject') && (
        <p role="alert" className="text-sm text-amber-text">
          {t('import.noSubject', 'Choose the column that says what each ticket is about')}
        </p>
      )}
      {refusals.length > 0 && (
        <RefusedLines
          title={t('import.faulty', {
            count: refusals.length,
            defaultValue_one: '{{count}} line cannot come in',
            defaultValue_other: '{{count}} lines cannot come in',
          })}
          lines={refusals.map(({ line, value, reason }) => ({ line, name: value, reason: reasons[reason] }))}
        />
      )}
    </div>
  )
}
