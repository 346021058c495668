import { ChartColumn, ChartLine, ChartPie, type LucideIcon, QrCode } from 'lucide-react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { type Text, text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ChartKind } from '~/shared/drawing/elements/chart/chartConfig'
import type { Box, NewElement } from '~/shared/drawing/page/element'
import { ElementTile } from '~/shared/drawing/panels/ElementTile'
import type { BrandLook } from '~/modules/canvas/tools/newTable'
import { useBrandLookHere } from './useBrandLookHere'
import { useElementPlacing } from './useElementPlacing'

type DataElement = { name: Text; icon: LucideIcon; make: (page: Box, look: BrandLook) => Promise<NewElement> }

const chart = (name: Text, icon: LucideIcon, kind: ChartKind): DataElement => ({
  name,
  icon,
  make: async (page, look) => (await import('~/modules/canvas/charts/chartElement')).newChart(kind, page, look),
})

export const charts: DataElement[] = [
  chart(text('editor:chart.addColumn', 'Column chart'), ChartColumn, 'column'),
  chart(text('editor:chart.addLine', 'Line chart'), ChartLine, 'line'),
  chart(text('editor:chart.addPie', 'Pie chart'), ChartPie, 'pie'),
]

export const codes: DataElement[] = [
  {
    name: text('editor:qrCode.title', 'QR code'),
    icon: QrCode,
    make: async (page) => (await import('~/modules/canvas/tools/qrCode')).newCode(page),
  },
]

/** Charts and codes to begin with. */
export function DataElements({ elements }: { elements: DataElement[] }) {
  const { t } = useTranslation('editor')
  const { pageBox, placeNow } = useCanvasEditor()
  const look = useBrandLookHere()
  const { add } = useElementPlacing()
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(44px,1fr))] gap-1">
      {elements.map(({ name, icon: Icon, make }) => (
        <ElementTile
          key={name.key}
          name={t(name.key, name.english)}
          onAdd={(_tile, place = placeNow()) => void make(pageBox(), look()).then((element) => add(element, place))}
        >
          <Icon size={28} strokeWidth={1.5} aria-hidden />
        </ElementTile>
      ))}
    </div>
  )
}
