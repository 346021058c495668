import type { BrandLook } from '~/modules/canvas/tools/newTable'
import { translations } from '~/packages/core/translations'
import type { NewElement } from '~/shared/drawing/page/element'
import { brandChartColors } from '~/shared/drawing/elements/chart/brandChartColors'
import { type ChartKind, firstRows } from '~/shared/drawing/elements/chart/chartConfig'
import { withChart } from '~/shared/drawing/elements/chart/withChart'

export function newChart(
  kind: ChartKind,
  page: { width: number; height: number },
  { colors = [], ground }: BrandLook = {},
): NewElement {
  const width = Math.round(Math.min(page.width * 0.5, page.height * 0.7))
  const size = { width, height: Math.round(width * 0.7) }
  const { t } = translations
  const name = t('editor:chart.series', 'Sales')
  return {
    type: 'chart',
    name: t('editor:chart.title', 'Chart'),
    ...size,
    ...withChart(size, { kind, rows: firstRows(name), colors: brandChartColors(colors, ground) }),
  }
}
