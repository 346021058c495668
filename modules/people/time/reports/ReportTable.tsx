import { Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type DataTableProps } from '~/shared/ui/DataTable'
import { FigureStrip, type Figure } from '~/shared/ui/FigureStrip'

type Props<Row extends { id: string }> = DataTableProps<Row> & {
  figures: Figure[]
  /** Saves what is on screen. */
  onExport: () => unknown
  note?: ReactNode
}

/** A report: its totals, the way to a file, and the rows. */
export function ReportTable<Row extends { id: string }>({ figures, onExport, note, ...table }: Props<Row>) {
  const { t } = useTranslation('time')
  return (
    <>
      <div className="flex items-start justify-between gap-2 pe-4 md:pe-6">
        <FigureStrip figures={figures} />
        <Button icon={Download} loading={false} disabled={table.rows.length === 0} onClick={onExport}>
          {t('export', 'Export')}
        </Button>
      </div>
      {note}
      <DataTable {...table} />
    </>
  )
}
