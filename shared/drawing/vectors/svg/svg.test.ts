/*
 * Checks the drawing code from single values up to whole pages: colours, styles, gradients,
 * filters, transforms, outlines and list signs, then documents and placed elements. Most cases
 * build a small drawing through the real reader, so styles and lengths are already settled when
 * the tested function sees them. Several readers of the same value differ on purpose in these
 * expectations, and the tests pin down each one's answer separately.
 */
import { expect, it } from 'vitest'
import { identity } from '~/shared/drawing/vectors/geometry'
import { readSvgAtOnce } from './readSvg'
import {
  decomposeSvgToRenderElements,
  groupNodesBounds,
  pathNodeToVectorElement,
  transformPathString,
} from './renderElements'
import { clipPathForElement } from './svgClips'
import { resolveShapeStyle, sanitizeSvgColor, sanitizeSvgColorExtended, svgColorToCss } from './svgColors'
import { SvgDocumentParser } from './SvgDocumentParser'
import { cssFilterFromSvgFilter, shadowFromSvgFilter } from './svgFilters'
import { backgroundGradientToCss, gradientRefToCss, gradientRefToCssSorted } from './svgGradients'
import { elementWithId } from './svgNode'
import { rectToPathData, roughPathBounds } from './svgShapes'
import { bulletGlyphForPath, letterSpacingFromDx } from './svgText'
import {
  accumulatedTransform,
  parseTransform,
  parseTransformFull,
  parseTransformRecord,
  parseTransformSimple,
  parseTransformTranslateRotate,
} from './svgTransforms'

/**
 * The view box makes the frame 100 by 100, so a share such as 20% has a whole to count from.
 */
const drawing = (content: string) => readSvgAtOnce(`<svg viewBox="0 0 100 100">${content}</svg>`)
/**
 * Gives the element with the id "it"; if there is none, an empty drawing stands in and the
 * expectation fails on its values.
 */
const first = (content: string) => elementWithId(drawing(content), 'it') ?? drawing('')

// The columns are the input, then the plain, the extended and the CSS reading. Only the last two
// know teal, only the first two accept spaces and capitals, and only the last hands on text with a
// semicolon unchanged.
it.each([
  [' Red ', '#ff0000', '#ff0000', '#000000'],
  ['teal', '#000000', '#008080', '#008080'],
  ['#abc;color:red', '#000000', '#000000', '#abc;color:red'],
  ['url(#a)', '#000000', '#000000', '#000000'],
  ['none', 'transparent', 'transparent', 'transparent'],
])('reads the colour %j', (paint, plain, extended, css) => {
  expect([sanitizeSvgColor(paint), sanitizeSvgColorExtended(paint), svgColorToCss(paint)]).toEqual([
    plain,
    extended,
    css,
  ])
})

it('takes the look of a shape from what lies around it', () => {
  const nested =
    '<g fill="red" opacity=".5" style="stroke: blue"><g stroke-width="3px"><path id="it" fill="inherit" opacity=".5"/></g></g>'
  // Fill passes through "inherit" to the outer group, and the stroke comes from a style that the
  // reader has already written as an attribute. Opacity is multiplied instead of replaced: 0.5 *
  // 0.5 = 0.25.
  expect(resolveShapeStyle(first(nested))).toEqual({
    fill: '#ff0000',
    stroke: '#0000ff',
    strokeWidth: 3,
    opacity: 0.25,
  })
  expect(resolveShapeStyle(first('<path id="it"/>')).fill).toBe('transparent')
})

it('writes gradients as CSS', () => {
  const root =
    drawing(`<linearGradient id="a" y2="1"><stop offset="1" stop-color="#0000ff"/><stop offset="0%" stop-color="#ff0000" stop-opacity=".5"/></linearGradient>
    <radialGradient id="r" cx="20%"><stop/></radialGradient><linearGradient id="none"/>`)
  // Here y2="1" acts as one hundredth of the way across: atan(1 / 100) is 0.57 degrees, plus 90
  // and rounded gives 91. Stops keep their order in the markup.
  expect(gradientRefToCss(root, 'url(#a)')).toBe('linear-gradient(91deg, #0000ff 100%, rgba(255,0,0,0.5) 0%)')
  // The same y2 counts as the whole height here, so the line runs at 45 + 90 = 135 degrees. Stops
  // are sorted by offset, and half opacity becomes the hex pair 80.
  expect(gradientRefToCssSorted(root, 'url(#a)')).toBe('linear-gradient(135deg, #ff000080 0%, #0000ff 100%)')
  // This one keeps the fraction of the angle and finds the reference behind other text.
  expect(backgroundGradientToCss(root, 'x url(#a)')).toMatch(/^linear-gradient\(90\.57\d*deg/)
  expect(gradientRefToCss(root, 'url(#r)')).toBe('radial-gradient(circle at 20% 50%, #000000 0%)')
  expect(gradientRefToCssSorted(root, 'url(#none)')).toBeUndefined()
})

it('reads shadows and plain changes from filters', () => {
  const root =
    drawing(`<filter id="s"><feOffset dx="3"/><feDropShadow dx="5" stdDeviation="2 4" flood-color="red"/></filter>
    <filter id="f"><feFlood flood-color="red"/></filter><filter id="c"><feGaussianBlur stdDeviation="2"/><feColorMatrix type="saturate" values=".5"/></filter>`)
  // The drop shadow wins over the offset before it, a missing dy counts as 0, and the blur is the
  // first of the two deviations.
  expect(shadowFromSvgFilter('url(#s)', root)).toEqual({ enabled: true, offsetX: 5, offsetY: 0, blur: 2, color: 'red' })
  expect(shadowFromSvgFilter('url(#f)', root)).toBeUndefined()
  expect(cssFilterFromSvgFilter('url(#c)', root)).toBe('blur(2px) saturate(.5)')
})

it('reads places in the ways that others know', () => {
  const moved = 'translate(10 5) translate(3)'
  // Moves add up, 10 + 3 = 13, and a translate with one number leaves y alone.
  expect(parseTransformTranslateRotate(moved)).toMatchObject({ translateX: 13, translateY: 5, fullTransform: moved })
  expect(parseTransformFull(moved)).toMatchObject({ translateX: 13, scaleX: 1 })
  // This reader takes the first translate only, and below it gives 0 for a matrix, whose move the
  // full reader does find.
  expect(parseTransformRecord(moved)).toMatchObject({ translateX: 10, translateY: 5 })
  expect(parseTransformSimple('scale(0)')).toMatchObject({ sx: 1, sy: 1 })
  expect(parseTransformRecord('matrix(2 0 0 2 4 4)').translateX).toBe(0)
  expect(parseTransformFull('matrix(2 0 0 2 4 4)')).toMatchObject({ translateX: 4, scaleX: 2 })
  // Turning the origin by 90 degrees about (10, 10) brings it to (20, 0); the cosine of 90 degrees
  // is not exactly 0 in floating point, hence closeTo.
  expect(parseTransform('rotate(90 10 10)')).toMatchObject({ e: 20, f: expect.closeTo(0) })
  const inner = first('<g transform="translate(5) scale(9)"><path id="it" transform="translate(1) scale(2)"/></g>')
  expect(accumulatedTransform(inner)).toMatchObject({ translateX: 11, scaleX: 18 })
})

it('writes shapes and clips as paths', () => {
  // The missing rx takes over ry, 4, which fits in half the width. ry is then cut to half the
  // height, 3, so the first corner ends at 10,3 and the side after it has no length.
  expect(rectToPathData(first('<rect id="it" width="10" height="6" ry="4"/>'))).toMatch(
    /^M4,0 L6,0 A4,3 0 0 1 10,3 L10,3/,
  )
  expect(roughPathBounds('M1 2L-3,4e1')).toEqual({ x: -3, y: 2, width: 4, height: 38 })
  const root =
    drawing(`<clipPath id="c"><circle r="0"/><rect width="2" height="2" transform="translate(10,0) scale(2)"/></clipPath>
    <g clip-path="url(#c)"><path id="it"/></g>`)
  // The path has no clip of its own and takes the group's. The rectangle grows to 4 by 4 at x =
  // 10, and the offset of 10 brings it back to 0.
  const node = elementWithId(root, 'it')
  expect(node && clipPathForElement(node, root, 10, 0, 0, 0)).toContain('M0,0L4,0L4,4L0,4Z')
})

it('knows the signs of lists and the space between letters', () => {
  const glyph = (more: string) => bulletGlyphForPath(first(`<path id="it" ${more}/>`))
  const round = 'd="M0 0a2 2 0 1 1 4 0z"'
  // The same round path is no sign in white alone, a hollow one with a stroke and a full one in a
  // colour.
  expect([
    glyph(`${round} fill="#fff"`),
    glyph(`${round} fill="#fff" stroke="red"`),
    glyph(`${round} fill="red"`),
  ]).toEqual([undefined, '○', '●'])
  // Neither an open line nor a closed path of sixteen lines passes for a sign.
  expect([glyph('d="M0 0L1 1" fill="red"'), glyph(`d="M0 0${'L1 1'.repeat(16)}z" fill="red"`)]).toEqual([
    undefined,
    undefined,
  ])
  expect(letterSpacingFromDx(first('<text id="it" dx="0 3 3">a b</text>'))).toBe(3)
})

it('reads a drawing as a document of one page', () => {
  const parser = new SvgDocumentParser()
  const { document, nodeCount } =
    parser.parse(`<svg width="0" viewBox="0 0 40 30"><circle r="2"/><unknown/><g id="both" transform="translate(5)">
    <polygon points="0 0 10 0 10" fill="none" stroke="#f00" stroke-width="0"/><text x="1" y="2">Hi</text></g></svg>`)
  const nodes = Object.values(document.nodes)
  const find = (name: string) => nodes.find((node) => node.name === name)
  // Page, circle, group, polygon and text make five; the unknown element is not counted, yet it
  // takes up a place in the stacking order, so the group stands at 2.
  expect(nodeCount).toBe(5)
  // A width of 0 gives way to the view box.
  expect(find('SVG Import')).toMatchObject({ width: 40, height: 30, children: [find('Circle')?.id, find('both')?.id] })
  expect([find('Circle')?.zIndex, find('both')?.zIndex]).toEqual([0, 2])
  // The fifth number of the points has no partner and is dropped. The group's move reaches the
  // polygon's own transform, and a stroke width of 0 becomes 1.
  expect(find('Polygon')).toMatchObject({
    pathData: { commands: [{ type: 'M' }, { type: 'L', x: 10 }, { type: 'Z' }] },
    transform: { ...identity, e: 5 },
    style: { fill: null, stroke: { width: 1 } },
  })
  // A parser can be used again: the second result starts afresh, and the first document keeps its
  // nodes.
  expect(parser.parse('<svg/>').nodeCount).toBe(1)
  expect(document.nodes).toHaveProperty([find('Circle')?.id ?? ''])
  expect(parser.createEmptyResult()).toMatchObject({ nodeCount: 0, document: { name: 'Empty' } })
  expect(() => parser.parse('<svg>')).toThrow('SVG parse error: ')
})

it('puts the shapes of a linked drawing where they lie on the page', () => {
  const markup =
    '<svg viewBox="0 0 10 10" width="1in"><g fill="red" transform="translate(5)"><path d="M0 0H5V5Z"/></g><path fill="none" stroke="blue" d="M0 0L9 9"/></svg>'
  const frame = { x: 100, y: 50, width: 20, height: 20 }
  const { elements } = decomposeSvgToRenderElements(new TextEncoder().encode(markup), frame, identity, 3)
  // The view of 10 fits the frame of 20 at scale 2, whatever the width in inches says. The first
  // path starts at 5 * 2 + 100 = 110, its data counts from that corner, and the default stroke of
  // 1 becomes 2.
  expect(elements).toMatchObject([
    {
      bbox: { x: 110, y: 50, width: 10, height: 10 },
      fill: 'rgb(255, 0, 0)',
      pathData: 'M 0.00 0.00 L 10.00 0.00 L 10.00 10.00 Z',
      zIndex: 3,
    },
    { fill: 'none', strokeWidth: 2 },
  ])
  expect(transformPathString('M0 0h10', 1, 0, 5, 5)).toBe('M 5,5L 15,5')
  const { document } = new SvgDocumentParser().parse('<svg><path d="M10 10H30V30Z"/><path d="M0 0H9"/></svg>')
  const paths = Object.values(document.nodes).filter((node) => node.type === 'path')
  // Scale comes before the offset: 10 * 2 + 100 = 120, and the width of 20 becomes 40.
  expect(paths[0] && pathNodeToVectorElement(paths[0], 2, 100, 100, 0, 0, 1)).toMatchObject([
    { bbox: { x: 120, width: 40 }, fill: '#000000' },
  ])
  // A level line has no height, so its box is left out and nothing remains to join.
  expect(groupNodesBounds([paths[1]?.id ?? ''], document.nodes)).toBeNull()
})
