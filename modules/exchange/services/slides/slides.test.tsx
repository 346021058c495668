/*
 * Feeds small pieces of presentation XML to the slide reader and compares the elements that come
 * out; the unwrapping of fonts is tested directly on bytes. The helpers build the XML around each
 * case, so a test writes only what it is about. Places in the XML count 9525 units to a pixel,
 * while the expected values are in pixels.
 */
import { expect, it } from 'vitest'
import { readSlide, type Sheet } from './readSlide'
import { unwrappedFont } from './slideFonts'

/**
 * The prefixes have to be declared on the root, or the content would not parse as XML.
 */
const parse = (name: string, content: string) =>
  new DOMParser().parseFromString(
    `<p:${name} xmlns:p="p" xmlns:a="a" xmlns:c="c" xmlns:r="r">${content}</p:${name}>`,
    'text/xml',
  ).documentElement
/**
 * The single target r1 serves the chart and the pictures alike; the tests only compare its path.
 */
const sheet = (path: string, content: string): Sheet => ({
  path,
  root: parse('sld', `<p:cSld><p:spTree>${content}</p:spTree></p:cSld>`),
  targets: new Map([['r1', 'chart.xml']]),
})
/**
 * In pixels: 400 by 300, at 100 100.
 */
const box = '<a:off x="952500" y="952500"/><a:ext cx="3810000" cy="2857500"/>'
const words = (text: string, place = '') =>
  `<p:sp><p:nvSpPr><p:nvPr>${place}</p:nvPr></p:nvSpPr><p:spPr><a:xfrm>${box}</a:xfrm></p:spPr><p:txBody><a:p><a:r><a:t>${text}</a:t></a:r></a:p></p:txBody></p:sp>`

it('keeps on one line what the file keeps there, with the space between its letters and its own typeface', () => {
  // The letters are 20 pixels high and the space between them 2, hence the expected 0.1.
  const text = `<a:p><a:pPr algn="ctr"/><a:r><a:rPr sz="1500" spc="150"><a:latin typeface="Kiln Sans"/></a:rPr><a:t>Shop now</a:t></a:r></a:p>`
  // Only 10 pixels wide and starting at 100, so its middle is at 105, which the last check relies
  // on.
  const place = '<a:off x="952500" y="952500"/><a:ext cx="95250" cy="190500"/>'
  const shape = `<p:sp><p:spPr><a:xfrm>${place}</a:xfrm></p:spPr><p:txBody><a:bodyPr wrap="none" lIns="0" rIns="0" tIns="0"/>${text}</p:txBody></p:sp>`
  // The key must be in small letters, as the lookup lowers the name from the file.
  const { elements } = readSlide({
    sheets: [sheet('slide', shape)],
    theme: { colors: {}, ownFonts: new Map([['kiln sans', 'ABCDEF+Kiln Sans']]) },
    textStyles: undefined,
    part: () => undefined,
    heightOf: () => 24,
  })
  const [words] = elements
  expect(words).toMatchObject({ noWrap: true, letterSpacing: 0.1, fontFamily: 'ABCDEF+Kiln Sans', height: 24 })
  // Longer than its box, it stands in the middle of it all the same.
  expect((words?.width ?? 0) > 80 && Math.abs((words?.x ?? 0) + (words?.width ?? 0) / 2 - 105) < 1).toBe(true)
})

it.each([
  ['as it is', 0, [0, 1, 0, 0, 7]],
  ['with each byte changed', 0x1000_0000, [0, 1, 0, 0, 7]],
  ['packed', 0x4, undefined],
])('takes a font out of the head that presentations put before it: %s', (_, marks, font) => {
  // A head of 82 bytes and then the font's 5, which are found by counting back from the end.
  const bytes = new Uint8Array(87)
  const view = new DataView(bytes.buffer)
  view.setUint32(4, 5, true)
  view.setUint32(12, marks, true)
  // This mark tells a wrapped font from one written as it is; without it all 87 bytes would come
  // back.
  view.setUint16(34, 0x504c, true)
  // Each byte is combined with 80 by exclusive or, so 0, 1 and 7 are stored as 80, 81 and 87.
  bytes.set(marks === 0x1000_0000 ? [80, 81, 80, 80, 87] : [0, 1, 0, 0, 7], 82)
  const found = unwrappedFont(bytes)
  expect(found && Array.from(found)).toEqual(font)
})

const points = (values: string[]) => values.map((value, at) => `<c:pt idx="${at}"><c:v>${value}</c:v></c:pt>`).join('')

it('reads the numbers of a chart, and tells the words of a slide from those around it', () => {
  const frame = `<p:graphicFrame><p:xfrm>${box}</p:xfrm><a:graphic><a:graphicData><c:chart r:id="r1"/></a:graphicData></a:graphic></p:graphicFrame>`
  const series = `<c:ser><c:tx><c:v>Sales</c:v></c:tx><c:spPr><a:solidFill><a:srgbClr val="0B6E4F"/></a:solidFill></c:spPr>
    <c:cat>${points(['June', 'July'])}</c:cat><c:val>${points(['120.5', '185'])}</c:val></c:ser>`
  const chart = `<c:chart><c:plotArea><c:barChart><c:barDir val="col"/>${series}</c:barChart></c:plotArea></c:chart>`
  // The slide is listed before its layout, yet the layout's words are expected first, since they
  // lie beneath. The name has to come from the slide.
  const { name, elements } = readSlide({
    sheets: [
      sheet('slide', `${words('Summer')}${words('7', '<p:ph type="sldNum"/>')}${frame}`),
      sheet('layout', words('Halden')),
    ],
    theme: { colors: {} },
    textStyles: parse('txStyles', '<p:bodyStyle><a:lvl1pPr><a:buChar char="•"/></a:lvl1pPr></p:bodyStyle>'),
    part: (path) => (path === 'chart.xml' ? parse('chartSpace', chart) : undefined),
  })
  expect(name).toBe('Summer')
  // The body style has bullets, but none of these texts is a body placeholder, so none may become
  // a list.
  expect(elements.map(({ text, listType }) => ({ text, listType }))).toEqual(
    ['Halden', 'Summer', '7', undefined].map((text) => ({ text, listType: undefined })),
  )
  // The first row holds the names of the series, and numbers stay the strings of the file.
  const rows = [
    ['', 'Sales'],
    ['June', '120.5'],
    ['July', '185'],
  ]
  expect(elements[3]).toMatchObject({ chartConfig: { kind: 'column', rows, colors: ['#0b6e4f'], showLegend: false } })
  expect(elements[3]?.chartSvgContent).toContain('June')
})

/**
 * For cases that need no theme, styles or other parts.
 */
const read = (content: string) =>
  readSlide({ sheets: [sheet('slide', content)], theme: { colors: {} }, textStyles: undefined, part: () => undefined })
    .elements

it('keeps what letters say by their place: powers, prices that no longer hold, and capitals', () => {
  const run = (text: string, look: string) => `<a:r><a:rPr sz="1500" ${look}/><a:t>${text}</a:t></a:r>`
  // Only the first of three runs is struck and only the last is raised, so neither may pass to the
  // whole text.
  const paragraph = `<a:p>${run('199', 'strike="sngStrike"')}${run(' 10', '')}${run('2', 'baseline="30000"')}</a:p>`
  const body = (content: string) =>
    `<p:sp><p:spPr><a:xfrm>${box}</a:xfrm></p:spPr><p:txBody><a:bodyPr/>${content}</p:txBody></p:sp>`
  const [price, title] = read(body(paragraph) + body(`<a:p>${run('Autumn', 'cap="all"')}</a:p>`))
  expect(price?.textDecoration).toBeUndefined()
  // The raised 2 has two thirds of 20 pixels, rounded to 13.3.
  expect(price?.richText).toBe(
    '<div><span style="text-decoration:line-through">199</span> 10<span style="font-size:13.3px;vertical-align:super">2</span></div>',
  )
  expect(title).toMatchObject({ text: 'Autumn', textTransform: 'uppercase' })
})

it('leads lines around corners to the heads at their ends', () => {
  // The line is 4 pixels wide, which makes its head 14 long and 7 to either side.
  const line = (name: string, ends = '') =>
    `<p:cxnSp><p:spPr><a:xfrm>${box}</a:xfrm><a:prstGeom prst="${name}"/><a:ln w="38100"><a:solidFill><a:srgbClr val="000000"/></a:solidFill>${ends}</a:ln></p:spPr></p:cxnSp>`
  const paths = read(line('line') + line('bentConnector2', '<a:headEnd type="none"/><a:tailEnd type="triangle"/>')).map(
    ({ svgPathData }) => svgPathData,
  )
  // The arrow points down, along the last piece behind the corner, and a head of type none adds
  // nothing.
  expect(paths).toEqual(['M 0 0 L 400 300', 'M 0 0 L 400 0 L 400 300M393 286L400 300L407 286'])
})

it('places the members of a group that was made smaller, whose letters keep their size', () => {
  // The inside measures 400 by 300 and is shown at 200 by 150, so places within the group are
  // halved.
  const transform = `<a:xfrm><a:off x="952500" y="0"/><a:ext cx="1905000" cy="1428750"/><a:chOff x="952500" y="952500"/><a:chExt cx="3810000" cy="2857500"/></a:xfrm>`
  // A hidden shape must leave no element behind, which the empty rest checks.
  const hidden = words('Draft').replace('<p:nvPr>', '<p:cNvPr hidden="1"/><p:nvPr>')
  const [group, text, ...others] = read(
    `<p:grpSp><p:grpSpPr>${transform}</p:grpSpPr>${words('Halden')}${hidden}</p:grpSp>`,
  )
  expect(others).toEqual([])
  expect(group).toMatchObject({ x: 100, y: 0, width: 200, height: 150, children: [text?.id] })
  // The shape starts at the group's corner; 10 and 5 are the usual margins of its text, which are
  // not halved, and neither is the size of 24.
  expect(text).toMatchObject({ text: 'Halden', fontSize: 24, x: 10, y: 5, parentId: group?.id })
})

it('fills a shape with its picture, which reaches beyond it, and cuts one at its sides', () => {
  const fill = (rect: string) => `<a:blipFill><a:blip r:embed="r1"/>${rect}</a:blipFill>`
  const shape = (own: string) => `<p:spPr><a:xfrm>${box}</a:xfrm><a:prstGeom prst="ellipse"/>${own}</p:spPr>`
  // Negative sides reach outwards: half the width on either side makes the picture 800 pixels wide
  // in a frame of 400, starting at -200.
  const beyond = fill('<a:stretch><a:fillRect l="-50000" r="-50000"/></a:stretch>')
  // Cutting a quarter off each side shows the middle half of the picture, the same view as the
  // fill, so both share one expected crop.
  const [filled, cut] = read(
    `<p:sp>${shape(beyond)}</p:sp><p:pic>${fill('<a:srcRect l="25000" r="25000"/>').replaceAll('a:blipFill', 'p:blipFill')}${shape('')}</p:pic>`,
  )
  // Twice as wide as its frame, either way.
  const imageCrop = { scaleFactorX: 0.5, scaleFactorY: 1, offsetXPx: -200, offsetYPx: 0 }
  expect(filled).toMatchObject({ type: 'circle', imageSrc: 'chart.xml', imageCrop })
  expect(cut).toMatchObject({ type: 'image', imageSrc: 'chart.xml', imageCrop })
  // A picture stays an image, so its ellipse has to arrive as a clip path and not as the type
  // circle.
  expect(cut?.clipPath?.d).toBeTruthy()
})
