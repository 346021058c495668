import { colon } from '~/packages/core/languages/colon'
import { priorityNames, ticketPriorities, type TicketPriority } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberField } from '~/shared/ui/NumberField'
import type { Hours } from './answerTimes'

type Props = {
  hoursOf: (priority: TicketPriority, name: keyof Hours) => number | null
  /** What holds where nothing is typed. */
  usual?: (priority: TicketPriority, name: keyof Hours) => number | undefined
  onChange: (priority: TicketPriority, name: keyof Hours, hours: number | null) => void
}

/** For each priority, in how many hours customers have their first answer and their solution. */
export function AnswerTimesTable({ hoursOf, usual, onChange }: Props) {
  const { t } = useTranslation('support')
  const columns: [keyof Hours, string][] = [
    ['first_response_hours', t('times.first', 'First answer')],
    ['resolution_hours', t('times.solution', 'Solution')],
  ]
  return (
    <table className="w-full text-sm">
      <thead>
        <tr className="text-xs text-muted-foreground">
          <th scope="col" className="py-2 text-start font-medium">
            {t('ticketBoard.priority', 'Priority')}
          </th>
          {columns.map(([name, label]) => (
            <th key={name} scope="col" className="w-32 px-2 text-start last:pe-0 font-medium">
              {label}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {priorityNames.map((priority) => {
          const words = ticketPriorities[priority].label
          return (
            <tr key={priority}>
              <th scope="row" className="text-start font-medium">
                {t(words.key, words.english)}
              </th>
              {columns.map(([name, label]) => (
                <td key={name} className="px-2 py-1 last:pe-0">
                  <NumberField
                    label={`${t(words.key, words.english)}${colon()}${label}`}
                    hideLabel
                    min={1}
                    max={10_000}
                    placeholder={usual?.(priority, name)?.toString()}
                    value={hoursOf(priority, name)}
                    onChange={(hours) => onChange(priority, name, hours)}
                  />
                </td>
              ))}
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}
