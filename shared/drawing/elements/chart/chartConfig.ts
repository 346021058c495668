/** The kinds of charts, in the order in which they are offered. */
export const chartKinds = ['column', 'bar', 'line', 'area', 'pie', 'donut'] as const
export type ChartKind = (typeof chartKinds)[number]

export type ChartConfig = {
  kind: ChartKind
  title?: string
  /** As in a sheet: the first row names the series, the first column what they tell of. */
  rows: string[][]
  /** One a series; for a round chart one a part. */
  colors: string[]
  /** Of words, figures and lines, where they don't stand on white. */
  textColor?: string
  showLegend?: boolean
  showValues?: boolean
}

export const chartColors = ['#31558c', '#b9563a', '#c8913a', '#33483f', '#7c9885', '#8e5572', '#5b8fb0', '#d9a441']

export const isRound = ({ kind }: ChartConfig): boolean => kind === 'pie' || kind === 'donut'

/** What a colour of the chart stands for. */
export const partsOf = (config: ChartConfig): string[] =>
  isRound(config) ? config.rows.slice(1).map(([label = '']) => label) : (config.rows[0] ?? []).slice(1)

export const colorOfPart = ({ colors }: ChartConfig, at: number): string =>
  colors[at] ?? chartColors[at % chartColors.length] ?? '#31558c'

/** Something to see, and to write over. */
export const firstRows = (series: string): string[][] => [
  ['', series],
  ['A', '12'],
  ['B', '19'],
  ['C', '8'],
  ['D', '15'],
]
