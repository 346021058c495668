import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { TableColumn } from '~/shared/ui/DataTable'

/** Figures of the reports as people read them, and the columns that hold them. */
export function useNumbers<Row>() {
  const { t, i18n } = useTranslation('time')
  return {
    /** "37.25 h": what is billed is told to the minute. */
    hours: (value: number) =>
      t('hoursShort', '{{hours}} h', { hours: value.toLocaleString(i18n.language, { maximumFractionDigits: 2 }) }),
    percent: (value: number) => (value / 100).toLocaleString(i18n.language, { style: 'percent' }),
    columnOf: (id: string, label: string, write: (row: Row) => string): TableColumn<Row> => ({
      id,
      label,
      width: 96,
      grow: 0,
      isEnd: true,
      cell: (row) => <span className="tnum">{write(row)}</span>,
    }),
  }
}
