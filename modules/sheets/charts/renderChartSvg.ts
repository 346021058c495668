import type { SheetChart } from '~/modules/sheets/model/sheet'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { drawChart } from '~/shared/drawing/elements/chart/drawChart'
import type { ChartPoint } from './chartData'
import { legendLayout } from './legendLayout'

/** The chart colours of the design, as files need them, too. */
export const chartPalette = ['#2743DE', '#239591', '#F5A500', '#DC4275', '#2A9DEA', '#916AC8', '#699745', '#9499A3']

export type ChartWords = {
  /** What the values are, as their column is called. */
  series: string
  locale: string
  /** A value as its cells show it. */
  write: (value: number) => string
  /** What stands in place of a chart without values. */
  empty: string
  /** For parts that are too many to be told apart. */
  other: string
}

const [margin, size] = [16, 11]
const mostParts = 6
const widthOf = (text: string) => text.length * size * 0.58 + size * 2.6
const cut = (text: string, most: number) => (text.length > most ? `${text.slice(0, Math.max(1, most - 1))}…` : text)

/** The largest parts of a ring, and the rest as one. */
function largestParts(points: ChartPoint[], other: string): ChartPoint[] {
  if (points.length <= mostParts) return points
  const sorted = points.toSorted((one, next) => next.value - one.value)
  const rest = sorted.slice(mostParts - 1).reduce((sum, { value }) => sum + Math.max(0, value), 0)
  return [...sorted.slice(0, mostParts - 1), { name: other, value: rest }]
}

/** As the drawing reads numbers: it takes no more decimals. */
const plain = new Intl.NumberFormat('en', { useGrouping: false, maximumFractionDigits: 10 })

type Box = { x: number; y: number; width: number; height: number }

/** Draws the legend at its side, and gives back what remains. */
function drawLegend(names: string[], colors: string[], place: string, box: Box): { drawn: string; rest: Box } {
  const { layout, align, verticalAlign } = legendLayout(place)
  const entry = Math.min(160, Math.max(0, ...names.map(widthOf)))
  const isAlong = layout === 'horizontal'
  const inRow = isAlong ? Math.max(1, Math.min(names.length, Math.floor(box.width / entry))) : 1
  const high = Math.ceil(names.length / inRow) * size * 1.7
  const left = isAlong ? box.x + (box.width - inRow * entry) / 2 : align === 'left' ? box.x : box.x + box.width - entry
  const top = isAlong ? (verticalAlign === 'top' ? box.y : box.y + box.height - high) : box.y + (box.height - high) / 2
  const drawn = names.map((name, at) => {
    const [x, y] = [left + (at % inRow) * entry, top + Math.floor(at / inRow) * size * 1.7 + size]
    const words = escapeMarkup(cut(name, Math.floor((entry - size * 1.6) / (size * 0.58))))
    return `<circle cx="${x + 5}" cy="${y - 4}" r="4" fill="${escapeMarkup(colors[at] ?? '')}"/><text x="${x + 14}" y="${y}" fill="#334155">${words}</text>`
  })
  const rest = isAlong
    ? { ...box, y: verticalAlign === 'top' ? box.y + high + 4 : box.y, height: box.height - high - 4 }
    : { ...box, x: align === 'left' ? box.x + entry : box.x, width: box.width - entry }
  return { drawn: drawn.join(''), rest }
}

/** A chart as a drawing that needs nothing else: for the grid, for paper and for pictures. */
export function renderChartSvg(
  chart: Pick<SheetChart, 'kind' | 'title' | 'color' | 'legend' | 'hidesValues' | 'hidesLines'>,
  data: ChartPoint[],
  width: number,
  height: number,
  words: ChartWords,
): string {
  const { kind, title = '', color = chartPalette[0] ?? '', legend = 'none', hidesValues, hidesLines } = chart
  const isRound = kind === 'donut'
  const points = isRound ? largestParts(data, words.other) : data
  const colors = isRound ? [color, ...chartPalette.filter((one) => one !== color)] : [color]
  const top = title ? margin + 24 : margin
  let box: Box = { x: margin, y: top, width: width - 2 * margin, height: height - top - margin }
  let drawn = title
    ? `<text x="${margin}" y="${margin + 12}" font-size="13" font-weight="600" fill="#0f172a">${escapeMarkup(cut(title, Math.floor(width / 7.5)))}</text>`
    : ''
  if (points.length === 0)
    drawn += `<text x="${width / 2}" y="${height / 2}" text-anchor="middle" font-size="13" fill="#64748b">${escapeMarkup(words.empty)}</text>`
  else {
    if (legend !== 'none') {
      const found = drawLegend(isRound ? points.map(({ name }) => name) : [words.series], colors, legend, box)
      drawn += found.drawn
      box = found.rest
    }
    const rows = [['', words.series], ...points.map(({ name, value }) => [name, plain.format(value)])]
    const config = { kind, rows, colors, showLegend: false, showValues: !hidesValues }
    const look = { size, write: words.write, hidesLines }
    drawn += `<g transform="translate(${box.x},${box.y})">${drawChart(config, Math.max(40, box.width), Math.max(40, box.height), 'en', look)}</g>`
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="Golos Text, sans-serif" font-size="${size}">${drawn}</svg>`
}
