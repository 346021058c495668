import { translations } from '~/packages/core/translations'
import type { CanvasElement, ElementPatch, NewElement } from '~/modules/create/services/page/element'
import { type ChartConfig, type ChartKind, firstRows } from '~/modules/create/services/elements/chart/chartConfig'
import { drawChart } from '~/modules/create/services/elements/chart/drawChart'

/** The numbers with their drawing, which is all that others need to see the chart. */
export function withChart(
  { width = 400, height = 300 }: Partial<CanvasElement>,
  chartConfig: ChartConfig,
): ElementPatch {
  return {
    chartConfig,
    chartSvgContent: drawChart(chartConfig, width, height, translations.language),
    chartSvgViewBox: `0 0 ${width} ${height}`,
  }
}

export function newChart(kind: ChartKind, page: { width: number; height: number }): NewElement {
  const width = Math.round(Math.min(page.width * 0.5, page.height * 0.7))
  const size = { width, height: Math.round(width * 0.7) }
  const { t } = translations
  const name = t('editor:chart.series', 'Sales')
  return {
    type: 'chart',
    name: t('editor:chart.title', 'Chart'),
    ...size,
    ...withChart(size, { kind, rows: firstRows(name), colors: [] }),
  }
}
