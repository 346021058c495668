import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketImportFields } from '~/packages/core/customers/ticketImport'
import { MatchColumns } from '~/shared/records/MatchColumns'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { fieldNames, type Refusal, type TicketColumn } from './ticketImport'

type Props = {
  columns: TicketColumn[]
  onColumns: (columns: TicketColumn[]) => void
  ready: { rows: unknown[]; refusals: Refusal[] } | undefined
}

/** Which column fills which field, and which lines could not come in. */
export function TicketColumns({ columns, onColumns, ready }: Props) {
  const { t } = useTranslation('support')
  const reasons: Record<Refusal['reason'], string> = {
    subject: t('import.fault.subject', 'No subject'),
    status: t('import.fault.status', 'Unknown status'),
    priority: t('import.fault.priority', 'Unknown priority'),
    email: t('import.fault.email', 'No complete email address'),
    day: t('import.fault.day', 'The day could not be read'),
    width: t('import.fault.width', 'More cells than columns'),
  }
  const refusals = ready?.refusals ?? []
  return (
    <div className="grid gap-5">
      <MatchColumns columns={columns} onChange={onColumns} fields={ticketImportFields} names={fieldNames} />
      {!columns.some(({ field }) => field === 'subject') && (
        <p role="alert" className="text-sm text-amber-text">
          {t('import.noSubject', 'Choose the column that says what each ticket is about')}
        </p>
      )}
      {refusals.length > 0 && (
        <RefusedLines
          title={t('import.faulty', {
            count: refusals.length,
            defaultValue_one: '{{count}} line cannot be imported',
            defaultValue_other: '{{count}} lines cannot be imported',
          })}
          lines={refusals.map(({ line, value, reason }) => ({ line, name: value, reason: reasons[reason] }))}
        />
      )}
    </div>
  )
}
