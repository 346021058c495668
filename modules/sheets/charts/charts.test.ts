/*
 * Checks how cells become points, how a legend is laid out and what the drawn SVG contains. Cells
 * are made by hand and the SVG is searched as text, so neither a book nor a browser is needed.
 */
import { expect, it } from 'vitest'
import type { Cell } from '~/modules/sheets/model/sheet'
import { chartDataFromRange } from './chartData'
import { legendLayout } from './legendLayout'
import { renderChartSvg } from './renderChartSvg'

/**
 * Both ends count from 0 and are included: `range(2, 1)` is A1:B3.
 */
const range = (endRow: number, endCol: number) => ({ startRow: 0, endRow, startCol: 0, endCol })
const cells = (values: Record<string, Cell['value']>) =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [key, { value }]))

// 'Month' is no number, so the first row is a heading; 5 is one, so that row is a point. Text in
// the value column counts as 0. A missing name becomes 'Row 2', while an empty name with the value
// 0 is dropped.
it.each([
  [
    'a heading and two columns',
    { A1: 'Month', B1: 'Sales', A2: 'May', B2: 3, A3: 'June', B3: '4' },
    range(2, 1),
    [
      ['May', 3],
      ['June', 4],
    ],
  ],
  [
    'no heading',
    { A1: 5, B1: 1, A2: 6, B2: 'x' },
    range(1, 1),
    [
      ['5', 1],
      ['6', 0],
    ],
  ],
  [
    'one column',
    { A1: 10, A2: 'x' },
    range(1, 0),
    [
      ['10', 10],
      ['x', 0],
    ],
  ],
  [
    'missing and empty names',
    { A1: 1, B1: 1, B2: 7, A3: '', B3: 0 },
    range(2, 1),
    [
      ['1', 1],
      ['Row 2', 7],
    ],
  ],
])('reads %s', (_, values, area, points) => {
  expect(chartDataFromRange(cells(values), area).map(({ name, value }) => [name, value])).toEqual(points)
})

it('lays the legend out by its side', () => {
  expect(legendLayout('left')).toEqual({ layout: 'vertical', verticalAlign: 'middle', align: 'left' })
  expect(legendLayout(undefined)).toEqual({ layout: 'horizontal', verticalAlign: 'bottom', align: 'center' })
})

// The label must come from `write`, which rounds to 9 here, although the drawing is given the
// number with up to ten decimals.
it('draws averages with all of their decimals', () => {
  const words = { series: '', locale: 'en', write: (value: number) => `${Math.round(value)} €`, empty: '', other: '' }
  const svg = renderChartSvg({ kind: 'column' }, [{ name: 'Cups', value: 9.103448275862069 }], 400, 300, words)
  expect(svg).toContain('>9 €<')
})

it('draws what people typed as words, never as markup', () => {
  const words = { series: '<b>', locale: 'en', write: String, empty: '', other: 'Other' }
  const chart = { kind: 'donut', title: '<img onerror=x>', color: '"><script>', legend: 'right' } as const
  const svg = renderChartSvg(chart, [{ name: '</svg><script>', value: 3 }], 400, 300, words)
  expect(svg).not.toMatch(/<(script|img|b)\b/)
  // The one closing tag is that of the drawing itself; a second would mean that the name of the
  // point got through as markup.
  expect(svg.match(/<\/svg>/g)).toHaveLength(1)
})
