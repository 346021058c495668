import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import type { DelimitedTable } from '~/shared/records/parseDelimitedText'
import { useToday } from '~/shared/ui/useToday'
import { fieldsTwice, readTickets, type ColumnField } from './ticketImport'

/** The lines of a table as tickets, once the columns are matched; undefined until then. */
export function useReadTickets(table: DelimitedTable | undefined, fields: ColumnField[]) {
  const { i18n } = useTranslation()
  const today = useToday()
  const isMatched = fields.includes('subject') && fieldsTwice(fields).size === 0
  const { data } = useQuery({
    queryKey: ['ticket-import', table?.rawRows.length, table?.headers, fields],
    queryFn: () => readTickets(table!, { fields, locale: i18n.language, today }),
    enabled: table !== undefined && isMatched,
    networkMode: 'always',
    gcTime: 0,
    structuralSharing: false,
  })
  return isMatched ? data : undefined
}
