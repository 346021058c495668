/*
 * Feeds small hand-written drawings to the converters and checks the elements, tables and pages
 * that come out. Most cases go the whole way through convertSvgForCanvasDrop, convertSvgToPages or
 * openDrawings, so that parsing, styles, geometry and grouping are tested together. The table and
 * picture-fit helpers are also called directly with plain boxes, where limits are easier to hit
 * than through markup. The expected numbers follow from the coordinates in the markup, so changing
 * a shape means working out its expectations again. The cases share no drawings, just the two
 * small helpers below.
 */
import { expect, it, vi } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { convertSvgForCanvasDrop, convertSvgToPages, parseSVGToWYSIWYG } from './convertSvg'
import { imageFitFromPlacement } from './pictureFit'
import { absorbRowBackgrounds, placeImagesInTableCells } from './tables'

/**
 * The default has a viewBox but no width or height, so the size falls back to 200 by 100 and one
 * unit of the markup is one pixel in the expectations.
 */
const drawing = (content: string, attributes = 'viewBox="0 0 200 100"') => `<svg ${attributes}>${content}</svg>`
/**
 * Elements take their name from the id in the markup, which is how a case finds one without
 * knowing the order of the result.
 */
const named = (elements: CanvasElement[], name: string) => elements.find((element) => element.name === name)

it('makes one group of a drawing, whose members count from it', async () => {
  const markup = drawing(`<style>.roof { fill: #c2410c } g > .wall { stroke: #111111; stroke-width: 2 }</style>
    <g transform="translate(20 10) scale(2)">
      <path id="roof" class="roof" d="M0 10 L10 0 L20 10Z"/><rect id="wall" class="wall" y="10" width="20" height="10" fill="none"/>
    </g><circle id="sun" cx="150" cy="30" r="10" fill="#ffcc00" fill-opacity=".5"/>`)
  // The last two arguments are the place of the drop, which moves the group alone. The members
  // count from the group and would be the same for a drop at 0, 0.
  const [group, ...members] = await convertSvgForCanvasDrop(markup, 100, 50)
  // After translate(20 10) scale(2) the roof and wall span x 20 to 60 and y 10 to 50, and the sun
  // spans x 140 to 160. Together that is x 20 to 160 and y 10 to 50, so 140 by 40, and the drop at
  // 100, 50 puts the corner at 120, 60.
  expect(group).toMatchObject({
    type: 'group',
    x: 120,
    y: 60,
    width: 140,
    height: 40,
    children: members.map(({ id }) => id),
  })
  expect(members.every(({ parentId }) => parentId === group?.id)).toBe(true)
  expect(named(members, 'roof')).toMatchObject({ x: 0, y: 0, width: 40, height: 20, fill: '#c2410c' })
  // The scale applies to the stroke as well: a width of 2 comes out as 4. The style reaches the
  // wall through a child selector, so this also covers matching by parent.
  expect(named(members, 'wall')).toMatchObject({ type: 'rectangle', y: 20, stroke: '#111111', strokeWidth: 4 })
  // Opacity of a fill is a percentage in an element, so .5 becomes 50. The left edge of 140 less
  // the 20 of the group gives x 120.
  expect(named(members, 'sun')).toMatchObject({ type: 'circle', x: 120, y: 10, fill: '#ffcc00', fillOpacity: 50 })
})

it('lets nothing in that acts or reaches out', async () => {
  const hostile =
    drawing(`<script>alert(1)</script><foreignObject><body xmlns="http://www.w3.org/1999/xhtml"/></foreignObject>
    <filter id="f"><feTurbulence/><feImage href="https://elsewhere.example/x"/></filter>
    <g filter="url(#f)" onload="alert(2)"><rect width="10" height="10" onclick="alert(3)" style="fill:url(https://elsewhere.example/y)"/></g>`)
  // A turbulence filter has no counterpart among the element properties, so the filtered group
  // stays a single piece of markup. That makes its svgContent the place to look for what was kept
  // and what was dropped.
  const [piece] = await convertSvgForCanvasDrop(hostile)
  expect(piece?.svgContent).toContain('feTurbulence')
  expect(piece?.svgContent).not.toMatch(/alert|elsewhere|foreignObject/)
})

// In turn: a tag closed out of order, markup that breaks off, an attribute without quotes, a root
// that is no svg, and nothing at all. They must end in the same error rather than in half a
// drawing.
it.each([['<svg><g></svg>'], ['<svg><path d="M0 0"'], ['<svg><rect width=10/></svg>'], ['<p>No drawing</p>'], ['']])(
  'refuses what is damaged: %s',
  async (markup) => {
    await expect(convertSvgForCanvasDrop(markup)).rejects.toThrow('SVG parse error')
  },
)

it('ends with a drawing that repeats itself without end', async () => {
  // Level l1 uses the rectangle ten times, l2 uses l1 ten times and so on, so l12 alone would
  // stand for 10 to the power of 12 rectangles from a short text. The conversion has to give up by
  // counting, as it could never finish.
  const levels = Array.from({ length: 12 }, (_, at) => `<g id="l${at + 1}">${`<use href="#l${at}"/>`.repeat(10)}</g>`)
  await expect(
    convertSvgForCanvasDrop(drawing(`<rect id="l0" width="1" height="1"/>${levels.join('')}`)),
  ).rejects.toThrow('too many')
  // A group that uses itself has nothing else to draw, so the loop is cut and the result is empty
  // rather than an error.
  expect(await convertSvgForCanvasDrop(drawing('<g id="me"><use href="#me"/></g>'))).toEqual([])
})

it('keeps gradients, clips and shadows, and draws in one piece what elements cannot have', async () => {
  // The markup refers ahead on purpose: the clip uses a circle that is defined after it, and the
  // radial gradient borrows its stops from the linear one through href. References therefore have
  // to be looked up in the whole tree, not in reading order.
  const elements = await convertSvgForCanvasDrop(
    drawing(`<linearGradient id="a"><stop offset="0" stop-color="#ff0000"/><stop offset="1" stop-color="#0000ff" stop-opacity=".5"/></linearGradient>
    <radialGradient id="r" href="#a"/><clipPath id="c"><use href="#hole"/></clipPath><defs><circle id="hole" cx="20" cy="20" r="10"/></defs>
    <filter id="s"><feDropShadow dx="1" dy="2" stdDeviation="3" flood-color="#000000"/></filter>
    <rect id="line" x="100" width="50" height="50" fill="url(#a)"/><ellipse id="flat" cx="150" cy="80" rx="20" ry="5" fill="url(#r)"/>
    <mask id="m"><rect width="200" height="100" fill="#fff"/></mask>
    <g clip-path="url(#c)" mask="url(#m)"><path id="cut" d="M0 0H50V50Z"/></g><path id="lit" d="M60 60h9v9z" filter="url(#s)"/>`),
  )
  const stops = [{ offset: 0 }, { offset: 1, color: { b: 255, a: 0.5 } }]
  // The ends of the gradient count from the element, not from the drawing: the rectangle starts at
  // x 100 and is 50 wide, which gives 0 to 50.
  expect(named(elements, 'line')?.fill).toMatchObject({ type: 'linear', x1: 0, x2: 50, y2: 0, stops })
  // On an ellipse of 40 by 10 the radial gradient is stretched along with the box. The shape is
  // then kept as markup that can be moved and scaled, but not edited as a path.
  expect(named(elements, 'flat')).toMatchObject({
    editabilityLevel: 'transform',
    svgContent: expect.stringContaining('radialGradient'),
  })
  expect(named(elements, 'lit')?.shadow).toMatchObject({ offsetX: 1, offsetY: 2, blur: 3 })
  const mask = named(elements, 'Mask')
  // A mask is an element of its own inside the group it cuts, and the group points to it by id.
  // The cut path has to share that parent, or the mask would not apply to it.
  expect(elements.find(({ id }) => id === mask?.parentId)?.mask).toEqual({ nodeId: mask?.id })
  expect(named(elements, 'cut')?.parentId).toBe(mask?.parentId)
})

it('reads texts with their lines, looks and signs', async () => {
  const elements = await convertSvgForCanvasDrop(
    drawing(`<g font-family="Rye-abcdefghijk1"><text id="t" x="10" y="20" font-size="10" text-anchor="middle" text-transform="uppercase" font-family="Rye-abcdefghijk2" fill="#112233">Two <tspan font-weight="bold">cups</tspan><tspan x="10" dy="15">a day</tspan></text></g>
    <path class="element" d="M10 60a2 2 0 1 1 4 0a2 2 0 1 1 -4 0z" fill="#000"/><text font-size="10"><tspan x="20" y="63">Clay</tspan></text>`),
  )
  // The group that holds both texts comes first in the result, so the texts are picked by type.
  const [text, list] = elements.filter(({ type }) => type === 'text')
  // The second line is 15 below the first at a font size of 10, hence a line height of 1.5.
  // Capitals are a property, so the text itself keeps its small letters, and the family loses the
  // suffix after its hyphen.
  expect(text).toMatchObject({
    text: 'Two cups\na day',
    fontFamily: 'Rye',
    textAlign: 'center',
    textTransform: 'uppercase',
    lineHeight: 1.5,
    fill: '#112233',
  })
  expect(text?.richText).toBe('<div>Two <span style="font-weight: 700">cups</span></div><div>a day</div>')
  // The small round path stands just left of the words, so it is read as the bullet of a list.
  expect(list).toMatchObject({ text: 'Clay', listType: 'bullet', lineBullets: [true] })
  // One group and two texts: the path that became a bullet must not be left over as a shape.
  expect(elements).toHaveLength(3)
})

it('keeps words that run along a curve, stand above their line or have an outline only', async () => {
  const elements = await convertSvgForCanvasDrop(
    drawing(`<path id="arc" d="M10 50Q60 10 110 50" fill="none"/><text font-size="10"><textPath href="#arc">Round</textPath></text>
    <text x="10" y="90" font-size="10"><tspan font-style="italic">m</tspan><tspan baseline-shift="super">2</tspan> of clay</text>
    <text x="120" y="90" fill="none" stroke="#ff0000">Line</text><text x="120" y="20" fill="none">Not seen</text>
    <text x="180" y="10" writing-mode="tb">Down</text>`),
  )
  const [round, area, line, ...others] = elements.filter(({ type }) => type === 'text')
  // The text with neither fill nor stroke is not drawn and so gives no element, and the vertical
  // one is not a text element either.
  expect(others).toEqual([])
  // The curve runs from x 10 to 110, and its highest point is at y 30, halfway between the ends at
  // 50 and the control point at 10. Counted from that corner, 10 50 becomes 0 20 and the control
  // point 60 10 becomes 50 -20.
  expect(round).toMatchObject({ text: 'Round', textPath: 'custom', textPathData: 'M 0 20 Q 50 -20 100 20', width: 100 })
  // Just the first letter is italic, so the style belongs to its span in the rich text. Set on the
  // whole element it would slant the other words too.
  expect(area?.fontStyle).toBeUndefined()
  expect(area?.richText).toBe(
    '<div><span style="font-style: italic">m</span><span style="vertical-align: super">2</span> of clay</div>',
  )
  expect(line).toMatchObject({ fill: 'transparent', textStroke: { color: '#ff0000' } })
  // Vertical writing is kept as markup, so the words are found in svgContent.
  expect(elements.find(({ svgContent }) => svgContent)?.svgContent).toContain('Down')
})

it('cuts a drawing to its size', async () => {
  const ground =
    '<rect id="sky" x="-50" y="10" width="100" height="20"/><rect id="beside" x="300" width="9" height="9"/>'
  const elements = await convertSvgForCanvasDrop(drawing(ground))
  // The group takes the frame of the drawing, 200 by 100, and not the extent of its contents,
  // since the sky sticks out to the left.
  expect(elements[0]).toMatchObject({ type: 'group', x: 0, y: 0, width: 200, height: 100 })
  // The sky keeps its full size and its negative place; what overhangs is left to the frame.
  expect(named(elements, 'sky')).toMatchObject({ x: -50, y: 10 })
  // A shape that starts at x 300 lies wholly outside the 200 wide frame, so it is dropped.
  expect(named(elements, 'beside')).toBeUndefined()
  // With overflow visible nothing is cut: the group and both rectangles make three.
  expect(await convertSvgForCanvasDrop(drawing(ground, 'viewBox="0 0 200 100" overflow="visible"'))).toHaveLength(3)
  const label = '<g id="label"><rect width="20" height="20"/><text y="99">Words whose line ends below</text></g>'
  // The baseline at 99 is inside the drawing, but the box of the line reaches below 100. Such an
  // overhang of a text must not bring in a mask.
  expect((await convertSvgForCanvasDrop(drawing(label)))[0]?.mask).toBeUndefined()
})

it('reads a table with the colours of its rows and its pictures', async () => {
  // Words start at x 10 and 110 and stand 18 below the top of their row, so rows of 30 hold them
  // with some room.
  const row = (y: number, ...words: string[]) =>
    words.map((word, at) => `<text x="${10 + at * 100}" y="${y + 18}" font-size="10">${word}</text>`).join('')
  // A drawing that comes out as one table needs no group around it, so the table is the first
  // element.
  const [table, ...others] = await convertSvgForCanvasDrop(
    drawing(`<g class="table"><rect width="200" height="30" fill="#aabbcc"/><rect y="60" width="200" height="30" fill="#ddeeff"/>
    ${row(0, 'Piece', 'Price')}${row(30, 'Cup', '24')}${row(60, 'Bowl', '38')}
    <image x="110" y="35" width="20" height="20" href="data:image/png;base64,AA=="/></g>`),
  )
  expect(others).toEqual([])
  const cells = table?.tableConfig?.cells ?? []
  expect(cells.map((line) => line.map(({ text }) => text))).toEqual([
    ['Piece', 'Price'],
    ['Cup', '24'],
    ['Bowl', '38'],
  ])
  // The two rectangles cover the first and last row, and the middle one has nothing behind it, so
  // it must stay undefined rather than white.
  expect(cells.map(([first]) => first?.backgroundColor)).toEqual(['#aabbcc', undefined, '#ddeeff'])
  // The picture spans y 35 to 55 and x 110 to 130, which is within the second row and the second
  // column.
  expect(cells[1]?.[1]).toMatchObject({ imageSrc: 'data:image/png;base64,AA==', imageWidth: 20 })
})

it('makes one table of a head and a body, whose words stay where they were', async () => {
  const row = (y: number, ...words: string[]) =>
    `<text x="10" y="${y}" font-size="10">${words[0]}</text><text x="150" y="${y}" font-size="10">${words[1]}</text>`
  const [ground, ...others] = await convertSvgForCanvasDrop(
    drawing(`<g class="table"><g class="thead"><rect width="200" height="20" fill="#33483f"/>${row(14, 'Piece', 'Price')}</g>
    <g class="tbody">${row(34, 'Cup', '24')}${row(54, 'Bowl', '38')}</g></g>`),
  )
  expect(others).toEqual([])
  // The second column starts as far before its words at 150 as the first does before its words at
  // 10, so the line is at 140 of 200: 70 and 30 percent.
  expect(ground?.tableConfig).toMatchObject({ columnWidths: [70, 30], cellPadding: 10 })
  // The single edge under the head does not decide the rows, because the words show two gaps. Head
  // and body thus come out as three rows of one table.
  expect(ground?.tableConfig?.cells).toHaveLength(3)
})

it('leaves out of a table what is no part of it', () => {
  // A function, because both helpers write into the cells: each call needs a table whose cells are
  // still empty.
  const table = (): CanvasElement => ({
    id: 't',
    type: 'table',
    x: 0,
    y: 0,
    width: 100,
    height: 100,
    tableConfig: {
      columnWidths: [50, 50],
      rowHeights: [50, 50],
      cells: [
        [{}, {}],
        [{}, {}],
      ],
    },
  })
  // The imageSrc matters: a cell counts as taken once it holds one, which is what keeps the second
  // picture out.
  const at = (id: string, x: number, y: number, width: number, height: number, more = {}): CanvasElement => ({
    id,
    type: 'rectangle',
    x,
    y,
    width,
    height,
    fill: '#ff0000',
    imageSrc: 'x',
    ...more,
  })
  const pictures = [at('in', 5, 5, 20, 20), at('second', 10, 10, 20, 20), at('across', 40, 5, 20, 20)]
  // Both of the first two pictures fit the top left cell, but it has room for one. The third runs
  // from x 40 to 60 across the column line at 50, far more than the slack of 2.
  expect([...placeImagesInTableCells(pictures, [table()])]).toEqual(['in'])
  const grounds = [at('low', 0, 0, 100, 30), at('pale', 0, 0, 100, 50, { opacity: 0.9 }), at('row', -2, 50, 104, 50)]
  // The low one covers 30 of a row of 50, less than the 70 percent needed, and the pale one is not
  // opaque. The last sticks out by 2 on both sides, which is still accepted.
  expect([...absorbRowBackgrounds(grounds, [table()])]).toEqual(['row'])
})

// Each row gives the picture's place and size, then the size of the frame. From -10 to 110 it
// overhangs both sides alike, so it is centred; 50 wide at 0 it leaves room on the right; from -20
// to 100 it ends flush at the right and bottom.
it.each([
  [[-10, 0, 120, 100, 100, 100], { size: 'cover', position: 'center' }],
  [[0, 0, 50, 100, 100, 100], { size: 'contain', position: 'left' }],
  [[-20, -20, 120, 120, 100, 100], { size: 'cover', position: 'bottom-right' }],
] as const)('says how a picture lies in its frame: %j', ([x, y, width, height, wide, high], fit) => {
  expect(imageFitFromPlacement(x, y, width, height, wide, high)).toEqual(fit)
  // Without a fixed aspect ratio the picture is stretched to the frame, whatever its place, and
  // spaces around the word do not matter.
  expect(imageFitFromPlacement(x, y, width, height, wide, high, ' none ')).toEqual({ size: 'fill', position: 'center' })
})

it('makes a page of each artboard, with its size and background', async () => {
  const boards =
    drawing(`<g id="Artboard 1"><rect width="100" height="100" fill="#ffeedd"/><circle cx="50" cy="50" r="9"/></g>
    <g data-name="Page 2"><rect x="120" width="80" height="60" fill="#001122"/><circle cx="140" cy="20" r="10"/></g>`)
  // One group is known by its id and the other by its data-name. The second ground starts at x
  // 120, so the circle's left edge at 130 becomes 10 on its page.
  const { pages } = await convertSvgToPages(boards)
  expect(pages).toMatchObject([
    { width: 100, height: 100, background: { color: '#ffeedd' }, elements: [{ x: 41 }] },
    { width: 80, height: 60, background: { color: '#001122' }, elements: [{ x: 10, y: 10 }] },
  ])
  expect((await convertSvgToPages(boards, { splitPages: false })).pages).toHaveLength(1)
  // The outer svg has no size of its own. Percentages count from the inner frame, so 100% by 50%
  // of 30 by 40 is 30 by 20, and the x of 20 does not shift what is on the page.
  const nested =
    '<svg><svg width="10" height="20"/><svg x="20" width="30" height="40"><rect width="100%" height="50%"/></svg></svg>'
  expect((await convertSvgToPages(nested)).pages).toMatchObject([
    { width: 10 },
    { width: 30, elements: [{ x: 0, width: 30, height: 20 }] },
  ])
})

it('opens pages that are one drawing, with their movements', async () => {
  const svgContent = drawing(
    '<rect width="100%" height="100%" fill="#ffeedd"/><circle id="sun" r="5"/><g id="moon"><circle r="5"/></g><path d="M0 0H9V5Z"/>',
  )
  const whole: CanvasElement = { id: 'd', type: 'shape', x: 0, y: 0, width: 200, height: 100, svgContent }
  const page = (id: string, elements: CanvasElement[]) => ({ id, name: id, width: 200, height: 100, elements })
  // The first page is one drawing of its full size and gets opened. The second holds two elements,
  // and the third has markup that cannot be parsed.
  const pages = [
    page('one', [whole]),
    page('two', [whole, { ...whole, id: 'e' }]),
    page('three', [{ ...whole, svgContent: '<svg>' }]),
  ]
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const animation = {
    pages: { one: { elementAnimations: { sun: 'no_animation', moon: 'slide_left' }, inOutDuration: 1 } },
  }
  const [opened, ...others] = await openDrawings(pages, { animation })
  // The full-size rectangle turns into the background. The group with a single circle stays one
  // element under the id of the group, and the path without an id gets one made from the page's
  // id.
  expect(opened).toMatchObject({
    background: { color: '#ffeedd' },
    elements: [{ id: 'sun' }, { id: 'moon' }, { id: 'one-3' }],
  })
  // Animations find their element by the id in the drawing, and a duration of 1 second becomes
  // 1000 milliseconds. An element without an entry gets none, just like one marked no_animation.
  expect(opened?.elements.map((element) => element.animation)).toEqual([
    undefined,
    { type: 'slide', direction: 'left', duration: 1000, delay: 0 },
    undefined,
  ])
  // Opening the same page again must give equal ids, or whatever refers to an element by id would
  // lose it.
  expect((await openDrawings(pages, { animation }))[0]).toEqual(opened)
  // Pages that are not opened come back as the very same objects, not as copies.
  expect(others[0]).toBe(pages[1])
  expect(others[1]).toBe(pages[2])
  // The pages were opened twice, with one warning each time.
  expect(warn).toHaveBeenCalledTimes(2)
})

it('takes no longer for each part of a large drawing than of a small one, and can be stopped', async () => {
  // A path holds one move and nine curves, so the count is that of path commands: 1000 makes 100
  // paths.
  const markup = (count: number) =>
    drawing(Array.from({ length: count / 10 }, () => `<path d="M0 0${'c1 1 2 2 3 0'.repeat(9)}"/>`).join(''))
  const stopping = new AbortController()
  // Stops at the first report of progress. Being called once shows that the signal is looked at
  // between steps and not just at the start.
  const onProgress = vi.fn(() => stopping.abort())
  await expect(convertSvgForCanvasDrop(markup(500_000), 0, 0, { signal: stopping.signal, onProgress })).rejects.toThrow(
    'abort',
  )
  expect(onProgress).toHaveBeenCalledOnce()
  expect((await parseSVGToWYSIWYG(markup(1000))).elements).toHaveLength(100)
})
