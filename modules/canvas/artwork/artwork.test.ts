import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { artworkColors, recolored } from './artworkColors'
import { extractSvgShapes, groupSvgColors, setSvgShapeColor } from './svgShapes'
import { differenceOf, extractSvgTexts, setSvgText } from './svgTexts'

const markup = `<svg><path d="M0 0" fill="none"/><rect fill="none" stroke='#111111'/><PATH id="a" fill='#ff0000'/>
<circle data-color-group="leaf" data-picker-name="Leaves" fill="#00ff00"/><path style="stroke:none; fill:#ff0000"/><line data-picker-id="leaf" fill="#0000ff"/><path/></svg>`

it('groups shapes by their colours, and by what the artwork marks', () => {
  const items = extractSvgShapes(markup)
  expect(items.map(({ label }) => label)).toEqual(['Rect 1', 'a', 'Leaves', 'Path 4', 'Line 5', 'Path 6'])
  expect(groupSvgColors(items)).toMatchObject([
    { stroke: '#111111', fill: undefined, curveIndices: [0] },
    { pickerName: 'a', fill: '#ff0000', curveIndices: [1, 3] },
    { pickerId: 'leaf', pickerName: 'Leaves', fill: '#00ff00', curveIndices: [2, 4] },
  ])
})

it.each([
  [1, 'fill', `<PATH id="a" fill='#ff0000'/>`, `<PATH id="a" fill="#abcdef"/>`],
  [3, 'fill', `<path style="stroke:none; fill:#ff0000"/>`, `<path style="stroke:none; fill:#abcdef" fill="#abcdef"/>`],
  [5, 'stroke', `<path/>`, `<path stroke="#abcdef"/>`],
] as const)('colours shape %i by its %s, and nothing else', (index, side, before, after) => {
  expect(setSvgShapeColor(markup, index, side, '#abcdef')).toBe(markup.replace(before, after))
})

it('changes one colour in all shapes of an illustration that share it', () => {
  const svgContent = '<svg><style>.b{fill:red}</style><g fill="#00f"><path class="b"/><path/></g></svg>'
  const elements: CanvasElement[] = [
    { id: 'group', type: 'group' },
    { id: 'one', type: 'svg-path', fill: '#FF0000', svgPathData: 'M0 0' },
    { id: 'two', type: 'rectangle', fill: '#00ff00', stroke: '#ff0000', strokeWidth: 2 },
    { id: 'three', type: 'svg-path', svgContent },
    { id: 'leaf', type: 'circle', fill: '#ff0000', metadata: { pickerId: 'leaf', pickerName: 'Leaf' } },
  ]
  const { parts, colors } = artworkColors(elements)
  expect(colors.map(({ name }) => name)).toEqual(['#FF0000', '#00FF00', '#0000FF', 'Leaf'])
  const [red] = colors
  const changes = elements.map((element) => recolored(element, parts, red?.parts ?? [], '#abcdef'))
  expect(changes).toMatchObject([{}, { fill: '#abcdef' }, { stroke: '#abcdef' }, {}, {}])
  expect(changes[3]?.svgContent?.match(/fill="[^"]*"/g)).toEqual(['fill="#00f"', 'fill="#abcdef"', 'fill="#0000ff"'])
})

it('lists the texts of a drawing with their fonts, and writes other words into them', () => {
  const drawing =
    '<svg><g font-family="Rye"><text fill="red"><tspan font-size="12">Two </tspan><tspan>cups &amp; a bowl</tspan></text><text/></g></svg>'
  expect(extractSvgTexts(drawing)).toMatchObject([
    { text: 'Two cups & a bowl', fontFamily: 'Rye', fontSize: '12', fill: 'red' },
    { label: 'Text 2', text: '' },
  ])
  expect(setSvgText(drawing, 0, 'Two jars & a <bowl>')).toBe(
    drawing.replace('cups &amp; a bowl', 'jars &amp; a &lt;bowl&gt;'),
  )
  expect(extractSvgTexts(setSvgText(drawing, 0, 'Tea'))[0]?.text).toBe('Tea')
  expect(differenceOf('aa', 'aaa')).toEqual({ start: 2, end: 2, words: 'a' })
})
