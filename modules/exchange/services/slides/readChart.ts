import { type ChartConfig, type ChartKind, isRound } from '~/shared/drawing/elements/chart/chartConfig'
import { translations } from '~/packages/core/translations'
import { allWithin, childAt, childrenOf, numberOf } from './officePackage'
import { readColor, type SlideTheme } from './slideColors'

const kinds: Record<string, ChartKind> = {
  barChart: 'column',
  bar3DChart: 'column',
  lineChart: 'line',
  line3DChart: 'line',
  areaChart: 'area',
  area3DChart: 'area',
  pieChart: 'pie',
  pie3DChart: 'pie',
  doughnutChart: 'donut',
}

/** More than a chart can show. A damaged file could name a place at which the memory ends. */
const mostPoints = 10_000

/** What the file remembers of a row in its sheet, by place; of labels on several levels the lowest. */
function valuesOf(row: Element | undefined): string[] {
  const values: string[] = []
  for (const point of allWithin(allWithin(row, 'lvl')[0] ?? row, 'pt')) {
    const place = numberOf(point, 'idx') ?? 0
    if (place < mostPoints) values[place] = childAt(point, 'v')?.textContent ?? ''
  }
  return Array.from(values, (value) => value ?? '')
}

/** The numbers of a chart, in the kind that comes closest; nothing for one that only dots could show. */
export function readChart(root: Element | undefined, theme: SlideTheme): ChartConfig | undefined {
  const chart = childAt(root, 'chart')
  const plot = Array.from(childAt(chart, 'plotArea')?.children ?? []).find(({ localName }) => localName in kinds)
  const series = childrenOf(plot, 'ser')
  const [first] = series
  if (!plot || !first) return undefined
  const isLying = childAt(plot, 'barDir')?.getAttribute('val') === 'bar'
  const kind = isLying ? 'bar' : (kinds[plot.localName] ?? 'column')

  const written = new Intl.NumberFormat(translations.language, { useGrouping: false, maximumFractionDigits: 6 })
  const figures = series.map((one) =>
    valuesOf(childAt(one, 'val')).map((value) => (value.trim() ? written.format(Number(value)) : '')),
  )
  const labels = valuesOf(childAt(first, 'cat'))
  const count = Math.max(labels.length, ...figures.map(({ length }) => length))
  const rows = Array.from({ length: count }, (_, at) => [
    labels[at] ?? String(at + 1),
    ...figures.map((values) => values[at] ?? ''),
  ])

  const painted = isRound({ kind, rows, colors: [] })
    ? rows.map((_, at) => childrenOf(first, 'dPt').find((part) => numberOf(childAt(part, 'idx'), 'val') === at))
    : series
  const colors = painted.map((part, at) => {
    const own = readColor(childAt(part, 'spPr', 'solidFill') ?? childAt(part, 'spPr', 'ln', 'solidFill'), theme)
    return own ?? `#${theme.colors[`accent${(at % 6) + 1}`] ?? '31558c'}`
  })
  const names = series.map((one) => allWithin(childAt(one, 'tx'), 'v')[0]?.textContent ?? '')
  return {
    kind,
    rows: [['', ...names], ...rows],
    colors,
    showLegend: childAt(chart, 'legend') !== undefined,
    showValues: [plot, first].some((one) => childAt(one, 'dLbls', 'showVal')?.getAttribute('val') === '1'),
  }
}
