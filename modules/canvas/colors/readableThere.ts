import { groundOfText } from '~/modules/canvas/text/groundOfText'
import { ink } from '~/modules/canvas/tools/newElements'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { withChart } from '~/shared/drawing/elements/chart/withChart'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pickTextColor } from './keepReadable'

const readable = 4.5

/** Something new whose words and figures can be read on what lies behind them. Those that were given a colour keep it. */
export function readableThere(
  element: CanvasElement,
  page: DesignPage,
  find: (id: string) => CanvasElement | undefined,
  brand: string[] = [],
): CanvasElement {
  const { type, fill, chartConfig } = element
  const isPlainText = (type === 'text' || type === 'table') && fill === ink
  if (!isPlainText && !(chartConfig && !chartConfig.textColor)) return element
  const ground = groundOfText(element, { ...page, elements: [...page.elements, element] }, find)
  if (!ground || contrastOf(ink, ground) >= readable) return element
  const textColor = pickTextColor(
    ground,
    brand.map((value) => ({ value })),
  )
  return chartConfig
    ? { ...element, ...withChart(element, { ...chartConfig, textColor }) }
    : { ...element, fill: textColor }
}
