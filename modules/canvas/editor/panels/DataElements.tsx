import { ChartColumn, ChartLine, ChartPie, type LucideIcon, QrCode, Table2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ChartKind } from '~/shared/drawing/elements/chart/chartConfig'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { newTable } from '~/modules/canvas/tools/newTable'

/** Tables, charts and codes to begin with. */
export function DataElements() {
  const { t } = useTranslation('editor')
  const { guardedAddElement, pageBox, placeNow } = useCanvasEditor()
  const addTable = () => {
    const { type, ...fields } = newTable(pageBox())
    guardedAddElement(type, fields)
  }
  const addChart = async (kind: ChartKind) => {
    const place = placeNow()
    const { newChart } = await import('~/modules/canvas/charts/chartElement')
    const { type, ...fields } = newChart(kind, pageBox())
    guardedAddElement(type, fields, place)
  }
  const addCode = async () => {
    const place = placeNow()
    const { newCode } = await import('~/modules/canvas/tools/qrCode')
    const { type, ...fields } = newCode(pageBox())
    guardedAddElement(type, fields, place)
  }
  const choices: [LucideIcon, string, () => void][] = [
    [Table2, t('table.title', 'Table'), addTable],
    [ChartColumn, t('chart.addColumn', 'Column chart'), () => void addChart('column')],
    [ChartLine, t('chart.addLine', 'Line chart'), () => void addChart('line')],
    [ChartPie, t('chart.addPie', 'Pie chart'), () => void addChart('pie')],
    [QrCode, t('qrCode.title', 'QR code'), () => void addCode()],
  ]
  return choices.map(([Icon, name, add]) => (
    <button
      key={name}
      type="button"
      title={name}
      aria-label={name}
      onClick={add}
      className="flex aspect-square items-center justify-center rounded-md text-foreground/80 hover:bg-hover hover:text-foreground"
    >
      <Icon size={28} strokeWidth={1.5} aria-hidden />
    </button>
  ))
}
