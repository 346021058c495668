/*
 * Checks the import of layered files from end to end where it can, and its converters one by one
 * elsewhere. PSD files are written in memory with ag-psd and read back, so no fixtures are needed;
 * SVG markup goes through a small conversion context instead. The remaining tests cover clipping,
 * the choice of a reader, the messages for failures, the counts and the PDF helpers. The canvas
 * stubs have to be installed before the PSD tests run.
 */
import { type AdjustmentLayer, readPsd, writePsdBuffer, initializeCanvas, type Layer } from 'ag-psd'
import { beforeAll, expect, it } from 'vitest'
import { flattenLayers } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { readSvgAtOnce } from '~/shared/drawing/vectors/svg/readSvg'
import { identity } from '~/shared/drawing/vectors/geometry'
import { clipped } from './clipFrames'
import { importStats } from './finishLayerImport'
import { layeredKindOf } from './layeredKind'
import { importFailure, openLayered } from './openLayered'
import { pdfBlendModeToPhoto, pageScale } from './pdf/pdfScale'
import { adjustmentOf, isOnlyInPart } from './psd/psdAdjustments'
import { effectsOf, psdShadowsToEffects } from './psd/psdEffects'
import { readPsdComposite } from './psd/psdComposite'
import { readPsdHead, withoutLayers } from './psd/psdHead'
import type { Pixels } from './psd/psdPixels'
import { readPsdLayers } from './psd/readPsdLayers'
import { convertSvgElement, type Conversion, importSvgAsLayers } from './svg/svgLayers'

// ag-psd asks for a canvas and for image data through these two functions. Plain pixel arrays are
// enough here, and code that reaches for a real canvas fails loudly.
beforeAll(() =>
  initializeCanvas(
    () => {
      throw new Error('No canvas')
    },
    (width, height) => ({ width, height, data: new Uint8ClampedArray(width * height * 4) }) as unknown as ImageData,
  ),
)

/**
 * The value fills alpha as well as the colors, so 255 is opaque white and 77 is a partly clear
 * gray.
 */
const flat = (width: number, height: number, value: number) => ({
  width,
  height,
  data: new Uint8ClampedArray(width * height * 4).fill(value),
})
const picture = (name: string, left: number, more: Partial<Layer> = {}): Layer => ({
  name,
  left,
  top: 0,
  right: left + 4,
  bottom: 4,
  imageData: flat(4, 4, 255),
  ...more,
})

/**
 * Writes the layers to a PSD and reads them again. The callback stands where pixels would be
 * stored: push returns the new length, so the sources are called pixels-1, pixels-2 and so on, and
 * kept shows what was handed over.
 */
async function readBack(children: Layer[]) {
  const file = writePsdBuffer({ width: 40, height: 20, imageData: flat(40, 20, 255), children }, { noBackground: true })
  const kept: Pixels[] = []
  const psd = readPsd(file, { useRawData: true, useImageData: true })
  const result = await readPsdLayers(psd, async (pixels) => `pixels-${kept.push(pixels)}`)
  return { ...result, kept }
}

it('reads groups, masks, texts and shapes of a file, the topmost first', async () => {
  const mask = { left: 10, top: 0, right: 12, bottom: 4, defaultColor: 0, imageData: flat(2, 4, 255) }
  // A knot holds the handle before, the anchor and the handle after. All three on one spot make
  // straight edges, here a triangle in a box of 20×10.
  const corners = [
    [0, 0],
    [20, 0],
    [20, 10],
  ].map(([x = 0, y = 0]) => ({ linked: true, points: [x, y, x, y, x, y] }))
  const path = { open: false, operation: 'combine' as const, fillRule: 'even-odd' as const, knots: corners }
  const { layers, kept, losses, texts } = await readBack([
    picture('Ground', 0),
    { name: 'Pots', children: [picture('Cup', 10, { mask, opacity: 0.5, clipping: true })] },
    { name: 'Roof', vectorFill: { type: 'color', color: { r: 255, g: 0, b: 0 } }, vectorMask: { paths: [path] } },
    { name: 'Words', text: { text: 'Cone\r6', transform: [2, 0, 0, 2, 5, 9], style: { fontSize: 8 } } },
    picture('Odd', 20, { blendMode: 'linear dodge', effects: { satin: { enabled: true } } }),
  ])
  // The PSD lists its layers from the bottom up, so the expected order is the reverse of the one
  // given.
  expect(layers.map(({ name, type }) => `${name}: ${type}`)).toEqual([
    'Odd: raster-layer',
    'Words: text',
    'Roof: path',
    'Pots: group',
    'Ground: raster-layer',
  ])
  const [, words, roof, pots] = layers
  // The transform doubles the font size of 8 to 16, and its last two numbers become the position,
  // which is kept apart in texts under the id of the layer.
  expect(words?.textData).toMatchObject({ content: 'Cone\n6', fontSize: 16 })
  expect(texts[words?.id ?? '']).toMatchObject({ x: 5, y: 9 })
  expect([roof?.bounds, roof?.pathData?.fillColor]).toEqual([{ x: 0, y: 0, width: 20, height: 10 }, [255, 0, 0]])
  const cup = pots?.children?.[0]
  // A PSD stores opacity in one byte, so 0.5 comes back as about 0.502; hence the rounding to
  // tenths.
  expect([cup?.clippingMask, Math.round((cup?.opacity ?? 0) * 10)]).toEqual([true, 5])
  expect(cup?.psdLayerMask).toMatchObject({ enabled: true, bounds: { x: 10, y: 0, width: 2, height: 4 } })
  // Three pictures and the mask of the cup have pixels.
  expect(kept).toHaveLength(4)
  // Sorted, so the test doesn't depend on the order in which losses are noticed.
  expect(losses.map(({ kind, layer }) => `${kind} ${layer}`).toSorted()).toEqual(['blend Odd', 'effects Odd'])
})

it('brings changes of single channels, ranges and tones along', async () => {
  const levels = { shadowInput: 0, highlightInput: 255, shadowOutput: 0, highlightOutput: 255, midtoneInput: 1 }
  const range = { a: 195, b: 225, c: 255, d: 285, hue: 20, saturation: 30, lightness: 0 }
  const color = (r: number, location: number) => ({ color: { r, g: 0, b: 0 }, location, midpoint: 0.5 })
  const inks = { c: 0, m: 0, y: 0, k: 0 }
  const given: AdjustmentLayer[] = [
    { type: 'levels', channels: [levels, { ...levels, highlightInput: 200 }, levels, levels] },
    { type: 'hue/saturation', master: { hue: 0, saturation: 0, lightness: 0 }, blues: range },
    { type: 'gradient map', gradientType: 'solid', colorStops: [color(0, 0), color(90, 0.25), color(255, 1)] },
    { type: 'selective color', reds: { ...inks, c: 40 }, blacks: { ...inks, k: 10 } },
    { type: 'black & white', useTint: true },
  ]
  // The second levels channel is red, and its white input of 200 gives the point [200, 255].
  // Gradient stops at 0 and 1 become the two ends, so only the one at 0.25 stays in the middle,
  // where 90 is 5a in hex. The empty object for black & white asks only that there is a config.
  expect(given.map((one) => adjustmentOf(one)?.config)).toMatchObject([
    {
      red: [
        [0, 0],
        [200, 255],
      ],
    },
    { color: 'blues', hue: 20, saturation: 30 },
    { startColor: '#000000', middle: [{ offset: 0.25, color: '#5a0000' }], endColor: '#ff0000' },
    { color: 'reds', cyan: 40, others: { blacks: { black: 10 } } },
    {},
  ])
  // Only the tint of black & white is reported as not fully carried over.
  expect(given.map(isOnlyInPart)).toEqual([false, false, false, false, true])
})

it('lets shadows fall away from the light', () => {
  const shadow = { enabled: true, angle: 120, distance: { units: 'Pixels' as const, value: 10 } }
  // Light from 120° throws the shadow to the lower right: -cos(120°) × 10 = 5 across, and
  // sin(120°) × 10 ≈ 8.7, rounded to 9, down.
  expect(psdShadowsToEffects({ dropShadow: [shadow] }).shadow).toMatchObject({ offsetX: 5, offsetY: 9 })
  expect(psdShadowsToEffects({ dropShadow: [{ ...shadow, enabled: false }] })).toEqual({})
})

it('draws lines and glows of a file as photos can', () => {
  // The last argument says whether the layer has an outline that a stroke can follow.
  const of = (effects: Layer['effects'], hasOutline = false) => effectsOf({ effects }, {}, hasOutline)
  const size = { units: 'Pixels' as const, value: 6 }
  const stroke = [{ enabled: true, position: 'outside' as const, size, color: { r: 255, g: 0, b: 0 } }]
  expect(of({ stroke }, true).effects?.stroke).toMatchObject({ width: 6, position: 'outside', color: '#ff0000' })
  // Without an outline the line is imitated by a shadow with spread but no blur or offset. That
  // takes the place of the shadow, so in the next case, where a drop shadow is present, the stroke
  // is reported as lost.
  expect(of({ stroke }).effects?.shadow).toMatchObject({ spread: 6, blur: 0, offsetX: 0 })
  expect(of({ stroke, dropShadow: [{ enabled: true }] }).lost).toEqual(['stroke'])
  // An inner glow becomes an inner shadow that is not shifted, with half its size of 6 as blur.
  const glow = of({ innerGlow: { enabled: true, size }, bevel: { enabled: true } })
  expect([glow.effects?.innerShadow, glow.lost]).toMatchObject([{ offsetX: 0, offsetY: 0, blur: 3 }, ['bevel']])
})

it.each([false, true])('finds the picture of all layers without reading them, in a large file: %s', async (psb) => {
  const layers = [picture('Ground', 0), picture('Cup', 10)]
  const content = { width: 40, height: 20, imageData: flat(40, 20, 77), children: layers }
  const file = new Blob([new Uint8Array(writePsdBuffer(content, { noBackground: true, psb }))])
  const head = await readPsdHead(file)
  expect(head).toMatchObject({ width: 40, height: 20, layerCount: 2, isClear: true })
  // The shortened file must still be a valid PSD for ag-psd to open, and having no children shows
  // that the layers were really left out.
  const rest = head && readPsd(await withoutLayers(file, head).arrayBuffer(), { useImageData: true })
  expect(rest?.children).toBeUndefined()
  // A precision of -1 allows a difference of less than 5, so small changes from handling the
  // half-clear pixels don't matter.
  expect((await readPsdComposite(file))?.data[0]).toBeCloseTo(77, -1)
})

it('takes the picture of a file without layers as one', async () => {
  const psd = readPsd(writePsdBuffer({ width: 40, height: 20, imageData: flat(40, 20, 255) }), {
    useRawData: true,
    useImageData: true,
  })
  // The callback returns the size as the source, which shows that the whole picture was handed
  // over. The last argument becomes the name of the one layer.
  const { layers } = await readPsdLayers(psd, async ({ width, height }) => `${width} × ${height}`, undefined, 'Kiln')
  expect(layers).toMatchObject([{ name: 'Kiln', src: '40 × 20', bounds: { x: 0, y: 0, width: 40, height: 20 } }])
})

it('fades the own paint of a layer, and not its effects', async () => {
  const stroke = {
    enabled: true,
    size: { units: 'Pixels' as const, value: 4 },
    color: { r: 255, g: 0, b: 0 },
    opacity: 1,
  }
  const { layers } = await readBack([
    picture('Plain', 0, { fillOpacity: 0.2, opacity: 0.5 }),
    picture('Frame', 10, { fillOpacity: 0, effects: { stroke: [stroke] } }),
  ])
  // Without effects both opacities merge into one, 0.2 × 0.5 = 0.1. With a stroke they stay apart,
  // so the paint can vanish at 0 while the stroke remains at 100.
  expect(layers).toMatchObject([
    { name: 'Frame', opacity: 1, paintOpacity: 0, effects: { stroke: { color: '#ff0000', opacity: 100, width: 4 } } },
    { name: 'Plain', opacity: expect.closeTo(0.1) },
  ])
})

// In turn: the stated size wins over the viewBox; a missing height follows its ratio, 48 × 12 / 24
// = 24; the viewBox serves alone; and with neither, the height is the 150 that browsers use.
it.each([
  ['width="512" height="512" viewBox="0 0 24 24"', 512, 512],
  ['width="48" viewBox="0 0 24 12"', 48, 24],
  ['viewBox="0 0 24 12"', 24, 12],
  ['width="600"', 600, 150],
])('opens a drawing with %s in its real size', async (size, width, height) => {
  const file = new File([`<svg xmlns="http://www.w3.org/2000/svg" ${size}><path d="M0 0h24v12z"/></svg>`], 'icon.svg')
  expect(await importSvgAsLayers(file, { workspaceId: '' })).toMatchObject({ width, height })
})

async function convert(markup: string) {
  const root = readSvgAtOnce(`<svg xmlns="http://www.w3.org/2000/svg">${markup}</svg>`)
  // Stands in for a whole import: left is the allowance of layers, which the test of references
  // relies on, and warnings is a set, so a repeated sentence counts once.
  const context: Conversion = {
    root,
    workspaceId: '',
    warnings: new Set(),
    texts: {},
    left: 50,
    inside: [],
    breathe: async () => undefined,
  }
  const layer = await convertSvgElement(root, { matrix: identity, look: {} }, context)
  // A conversion may give no layer at all, which becomes an empty list. Groups are listed along
  // with what is in them.
  return { layers: layer ? flattenLayers([layer]) : [], warnings: [...context.warnings] }
}

it('reads shapes of a drawing where its transforms put them', async () => {
  const { layers } = await convert(
    '<g transform="translate(10 20) scale(2)"><rect width="30" height="10" rx="2" fill="#f00"/><path d="M0 0h5v5z" fill-opacity=".5" opacity=".5"/></g>',
  )
  const rect = layers.find(({ type }) => type === 'shape')
  const path = layers.find(({ type }) => type === 'path')
  // The scale applies before the shift: 30×10 becomes 60×20 at 10, 20, and the corner radius grows
  // from 2 to 4.
  expect(rect).toMatchObject({ bounds: { x: 10, y: 20, width: 60, height: 20 }, cornerRadius: 4 })
  // Opacity of the fill and of the element stay separate values; multiplied into one they would
  // give 0.25.
  expect([path?.opacity, path?.pathData?.fillOpacity, path?.bounds.width]).toEqual([0.5, 0.5, 10])
})

it('counts the opacity of a group once', async () => {
  const { layers } = await convert('<g opacity=".5"><path d="M0 0h5v5z"/><path d="M9 0h5v5z"/></g>')
  // If the group passed its opacity on to its paths as well, more than one layer would match.
  expect(layers.filter(({ opacity }) => opacity === 0.5)).toHaveLength(1)
})

it('follows references to an end', async () => {
  // Each level uses the one before ten times, so following l9 in full would draw 10^9 paths.
  const levels = Array.from(
    { length: 9 },
    (_, at) => `<g id="l${at + 1}">${`<use href="#l${at}"/>`.repeat(10)}</g>`,
  ).join('')
  const deep = await convert(`<defs><path id="l0" d="M0 0h5v5z"/>${levels}</defs><use href="#l9"/>`)
  // The allowance of 50 set in convert has to stop the expansion, with one warning in total rather
  // than one per reference left out.
  expect(deep.layers.length).toBeLessThanOrEqual(50)
  expect(deep.warnings).toHaveLength(1)
  // A group that uses itself must end as well, and does so without a warning; only the unknown id
  // is reported.
  const own = await convert('<g id="a"><path d="M0 0h5v5z"/><use href="#a"/></g><use href="#gone"/>')
  expect(own.warnings).toEqual(['<use> references unknown #gone'])
})

it('cuts a layer only where a clip takes something off it', () => {
  const layer = newLayer('Photo', { x: 10, y: 10, width: 20, height: 20 })
  const box = (width: number) => ({
    fillRule: 'nonzero' as const,
    commands: [
      { type: 'M' as const, x: 0, y: 0 },
      ...[
        [width, 0],
        [width, 90],
        [0, 90],
      ].map(([x = 0, y = 0]) => ({ type: 'L' as const, x, y })),
      { type: 'Z' as const },
    ],
  })
  // The layer spans 10 to 30 and lies wholly in a region of 90×90, so no frame is made and the
  // very same object comes back.
  expect(clipped(layer, [box(90)], 'Clip')).toBe(layer)
  // Both regions end before 30 and cut. The first one becomes the outer frame, and the second lies
  // within it around the layer.
  expect(clipped(layer, [box(25), box(20)], 'Clip')).toMatchObject({
    isMaskFrame: true,
    bounds: { width: 25 },
    children: [{ bounds: { width: 20 }, children: [layer] }],
  })
})

it('knows files by what is in them', async () => {
  const file = (name: string, content: string) => new File([content], name)
  // These files have no type, so the name alone decides, in capitals or not.
  expect(['a.PSB', 'a.ai', 'a.svg', 'a.jpg'].map((name) => layeredKindOf(file(name, '')))).toEqual([
    'psd',
    'pdf',
    'svg',
    undefined,
  ])
  // A file that opens gives an empty string, so an unexpected success fails the comparisons below.
  const why = (given: File) => openLayered(given).then(() => '', importFailure)
  // The name sends it to the PSD reader, which then finds no PSD header in its bytes.
  expect(await why(file('photo.psd', '\u00ff\u00d8JFIF and much more than thirty bytes'))).toBe(
    'File must be a PSD file',
  )
  expect(await why(file('logo.svg', '<html></html>'))).toMatch(/damaged/)
  expect(await why(file('empty.psd', ''))).toBe('The file is empty.')
})

it('counts what came along, frames by their outline, too', () => {
  const box = { x: 0, y: 0, width: 1, height: 1 }
  const text: Partial<PhotoLayer> = { type: 'text' }
  const pathData = {
    commands: [],
    fillRule: 'nonzero' as const,
    fillColor: null,
    strokeColor: null,
    sourceWidth: 1,
    sourceHeight: 1,
  }
  const frame = newLayer('Frame', box, {
    type: 'path',
    isMaskFrame: true,
    pathData,
    children: [newLayer('b', box, text)],
  })
  // The name Fallback keeps the first picture out of the images. The second text is found inside
  // the frame, and the frame itself counts as both vector and mask.
  const layers = [newLayer('Fallback Fill 3', box), newLayer('Pot', box), newLayer('a', box, text), frame]
  expect(importStats(layers)).toBe('2 texts, 1 image, 1 vector, 1 mask')
})

it('takes pages as large as they are needed, and modes by their names', () => {
  expect([pageScale({ width: 612, height: 792 }), pageScale({ width: 2000, height: 3000 })]).toEqual([2, 1])
  // Spaces and capitals around a known mode are ignored; an unfamiliar name or none at all falls
  // back to normal.
  expect([' Multiply ', 'plus-lighter', undefined].map(pdfBlendModeToPhoto)).toEqual(['multiply', 'normal', 'normal'])
})
