import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeUnit } from '~/packages/core/languages/writeUnit'
import type { TableColumn } from '~/shared/ui/DataTable'

/** Figures of the reports as people read them, and the columns that hold them. */
export function useNumbers<Row>() {
  const { i18n } = useTranslation()
  return {
    /** "37.25h": what is billed is told to the minute. */
    hours: (value: number) => writeUnit(value, 'hour', i18n.language),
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
