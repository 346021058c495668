import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { translations } from '~/packages/core/translations'
import type { ChartConfig } from './chartConfig'
import { drawChart } from './drawChart'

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
