/*
 * Compares the steps of an axis with exact lists, and searches the markup of whole drawings for
 * what must or must not be in it, so nothing has to be rendered.
 */
import { expect, it } from 'vitest'
import { type ChartConfig, chartKinds } from './chartConfig'
import { axisSteps, drawChart } from './drawChart'

// From -3 to 7 a quarter is 2.5, which is round already, so the marks run from -5 to 7.5.
it.each([
  [0, 19, [0, 5, 10, 15, 20]],
  [-3, 7, [-5, -2.5, 0, 2.5, 5, 7.5]],
  [0, 0, [0, 0.25]],
  [0, 0.3, [0, 0.1, 0.2, 0.3]],
])('marks the axis from %f to %f at round numbers', (lowest, highest, steps) =>
  expect(axisSteps(lowest, highest)).toEqual(steps),
)

it.each(chartKinds)('draws a chart of the kind "%s" from whatever was typed', (kind) => {
  // A thousands separator, an empty cell, a word, a negative number and markup in a name.
  const rows = [
    ['', 'Shop', '<b>'],
    ['May', '1,250.5', ''],
    ['June', 'none', '-4'],
  ]
  const config: ChartConfig = { kind, title: 'Sales & <b>', rows, colors: ['#b9563a'], showValues: true }
  const drawing = drawChart(config, 400, 300, 'en')
  expect(drawing).not.toMatch(/NaN|Infinity|undefined|<b>/)
  expect(drawing).toContain('#b9563a')
  // Stops before the closing bracket, so it holds whether or not that one is escaped.
  expect(drawing).toContain('Sales &amp; &lt;b')
  expect(drawing).toContain('1,250.5')
  // No parts and no values: the sums and divisions have nothing to work on.
  expect(drawChart({ kind, rows: [['']], colors: [] }, 400, 300, 'en')).not.toMatch(/NaN|Infinity/)
})

it('keeps the names of many parts apart, and figures within the drawing', () => {
  const months = ['January', 'February', 'March', 'April', 'May', 'June', 'July', 'August', 'September', 'October']
  const rows = [['', 'Sales'], ...months.map((month, at) => [month, String(1000 + at)])]
  const places = (kind: ChartConfig['kind']) =>
    [
      ...drawChart({ kind, rows, colors: [], showValues: true }, 500, 350, 'en').matchAll(
        /<text x="([\d.]+)" y="([\d.]+)" text-anchor="start"[^>]*>([^<]+)/g,
      ),
    ].map(([, x, y, words = '']) => ({ x: Number(x), y: Number(y), end: Number(x) + words.length * 8, words }))
  for (const { end } of places('bar')) expect(end).toBeLessThanOrEqual(500)
  // Figures right of the circle start at their place too, so only names of months count. A
  // shortened name would be missing here.
  const legend = places('pie').filter(({ words }) => months.includes(words))
  expect(legend).toHaveLength(months.length)
  for (const [at, entry] of legend.entries()) {
    const next = legend[at + 1]
    if (next?.y === entry.y) expect(next.x).toBeGreaterThan(entry.end)
  }
})
