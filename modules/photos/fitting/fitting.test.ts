import { expect, it } from 'vitest'
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Quad } from '~/modules/photos/model/fitted'
import { emptySelection, selectionOf } from '~/modules/photos/selections/photoSelection'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { classifySelectionShape, detectMockupScreen } from './detectSurface'
import { cubeFaces, curvedQuadMesh, surfacesOf, tubeColumnProfile } from './meshes'
import { quadFrame, quadOfBox, roundedQuadPath } from './quads'
import { shadeArtworkByBase } from './shading'
import { parseMockupSurfaceReply } from './surfaceReply'
import { meshWarp, perspectiveWarp, roundCanvasCorners } from './warp'

const filled = (width: number, height: number, colorAt: (x: number, y: number) => number[]): PixelBuffer => {
  const image = new PixelBuffer(width, height)
  for (let at = 0; at < width * height; at++) image.data.set(colorAt(at % width, Math.floor(at / width)), at * 4)
  return image
}
const square = quadOfBox({ x: 0, y: 0, width: 200, height: 100 })
const look = { bulge: 0, rounding: 0, light: 42, box: { turn: 35, tilt: 20, depth: 100 }, faces: {} }

it('draws a picture between its corners as a camera would see it', () => {
  // Left half red, right half blue.
  const image = filled(100, 100, (x) => (x < 50 ? [255, 0, 0, 255] : [0, 0, 255, 255]))
  const target = new PixelBuffer(120, 120)
  // The right side is far away: the middle of the picture lies beyond the middle of the quad.
  const quad: Quad = [
    { x: 10, y: 10 },
    { x: 110, y: 40 },
    { x: 110, y: 80 },
    { x: 10, y: 110 },
  ]
  perspectiveWarp(image, quad, target)
  expect(target.getPixel(75, 60)).toEqual([255, 0, 0, 255])
  expect(target.getPixel(90, 60)).toEqual([0, 0, 255, 255])
  expect(target.getPixel(100, 20)[3]).toBe(0)
})

it('leaves no seams between the pieces of a half clear picture', () => {
  const image = filled(60, 60, () => [10, 20, 30, 128])
  const quad = quadOfBox({ x: 5.3, y: 4.7, width: 90.4, height: 88.2 })
  for (const [projection, bulge] of [
    ['plane', 0],
    ['plane', 40],
    ['tube', 20],
    ['sphere', 70],
  ] as const) {
    const target = new PixelBuffer(100, 100)
    for (const { mesh } of surfacesOf(quad, { ...look, projection, bulge })) meshWarp(image, mesh, target)
    const middle = Array.from({ length: 50 * 50 }, (_, at) => target.getPixel(25 + (at % 50), 25 + Math.floor(at / 50)))
    expect(middle.every((pixel) => pixel.join() === '10,20,30,128')).toBe(true)
  }
})

it('bends surfaces, and keeps their corners', () => {
  expect(curvedQuadMesh(square, 0, 2)[1]?.[1]).toEqual({ x: 100, y: 50 })
  const bent = curvedQuadMesh(square, 50, 8)
  expect([bent[0]?.[0], bent[8]?.[8]]).toEqual([square[0], square[2]])
  // Both edges bend up by the same: half of 50 % of 35 % of the width.
  expect(bent[0]?.[4]?.y).toBeCloseTo(-17.5)
  expect(bent[8]?.[4]?.y).toBeCloseTo(82.5)
  const columns = tubeColumnProfile(quadFrame(square), { arc: 150, depth: 0 }, 4)
  expect(columns.map(({ x }) => Math.round(x))).toEqual([-100, expect.any(Number), 0, expect.any(Number), 100])
  expect(columns.map(({ yScale }) => yScale)[2]).toBeCloseTo(1.12)
})

it('shows the faces of a box as it is turned, and fills its corners', () => {
  const seen = (turn: number, tilt: number) =>
    cubeFaces(square, { turn, tilt, depth: 100 })
      .filter(({ visible }) => visible)
      .map(({ name }) => name)
  expect(seen(0, 0)).toEqual(['front'])
  expect(seen(35, 20)).toEqual(['front', 'right', 'top'])
  expect(seen(-35, -20)).toEqual(['front', 'left', 'bottom'])
  const points = cubeFaces(square, { turn: 35, tilt: 20, depth: 60 }).flatMap(({ corners }): Point[] => corners)
  expect(Math.min(...points.map(({ x }) => x))).toBeCloseTo(0)
  expect(Math.max(...points.map(({ y }) => y))).toBeCloseTo(100)
})

it('writes outlines and rounds corners', () => {
  expect(roundedQuadPath(square, 0)).toBe('M 0.0,0.0 L 200.0,0.0 L 200.0,100.0 L 0.0,100.0 Z')
  expect(roundedQuadPath(square, 0.1)).toMatch(/^M 0\.0,10\.0 Q 0\.0,0\.0 10\.0,0\.0 L 190\.0,0\.0 Q .* Z$/)
  const image = filled(20, 20, () => [0, 0, 0, 255])
  expect(roundCanvasCorners(image, 0)).toBe(image)
  const round = roundCanvasCorners(image, 60)
  expect([round.getPixel(0, 0)[3], round.getPixel(10, 10)[3]]).toEqual([0, 255])
  expect(round.data).toEqual(roundCanvasCorners(image, 49.9).data)
})

it('takes on light and shadow', () => {
  const artwork = filled(1, 1, () => [100, 100, 100, 200])
  const shaded = (grey: number) => [
    ...shadeArtworkByBase(
      filled(1, 1, () => [grey, grey, grey, 255]),
      artwork,
    ).data,
  ]
  expect(shaded(255)).toEqual([121, 121, 121, 200])
  expect(shaded(127.5)).toEqual([100, 100, 100, 200])
  expect(shaded(0)[0]).toBeLessThan(85)
})

const bounds = { x: 100, y: 50, width: 200, height: 160 }
const cutOut = (isIn: (x: number, y: number) => boolean) =>
  filled(200, 160, (x, y) => [200, 190, 180, isIn(x + 0.5, y + 0.5) ? 255 : 0])

it('finds where a design lies on what is selected', () => {
  expect(detectMockupScreen(undefined, bounds)).toBeUndefined()
  const flat = detectMockupScreen(
    cutOut(() => true),
    bounds,
  )
  expect(flat).toMatchObject({ projection: 'plane', corners: [{ x: 106, y: 54.8 }, {}, { x: 294, y: 205.2 }, {}] })
  // A cup from a little above: rim and foot are parts of ellipses.
  const arc = (x: number) => 14 * Math.sqrt(Math.max(0, 1 - ((x - 100) / 100) ** 2))
  const cup = detectMockupScreen(
    cutOut((x, y) => y > arc(x) && y < 145 + arc(x)),
    bounds,
  )
  expect(cup).toMatchObject({ projection: 'tube', objectType: 'product' })
  expect(cup?.bulge).toBeGreaterThan(12)
  expect(cup?.bulge).toBeLessThan(30)
  // The whole cup, with the far side of its rim and its handle.
  const mug = detectMockupScreen(
    cutOut((x, y) => {
      const isBody = x < 150 && y > 20 - arc(x * 1.33) && y < 140 + arc(x * 1.33)
      const isOpening = ((x - 75) / 68) ** 2 + ((y - 20) / 10) ** 2 < 1
      const handle = Math.hypot(x - 150, y - 80)
      return (isBody && !isOpening) || (x >= 150 && handle < 48 && handle > 32)
    }),
    bounds,
  )
  expect(mug?.projection).toBe('tube')
  expect(mug?.corners[1].x).toBeLessThan(253)
  expect(mug?.corners[2].x).toBeGreaterThan(240)
  const ball = detectMockupScreen(
    cutOut((x, y) => ((x - 100) / 100) ** 2 + ((y - 80) / 80) ** 2 < 1),
    bounds,
  )
  expect(ball?.projection).toBe('sphere')
})

it('takes the grain of a photo for no texture', () => {
  const grainy = filled(200, 160, (x, y) => {
    const grain = ((x * 7919 + y * 104729) % 31) - 15
    return [225 + grain, 220 + grain, 215 + grain, 255]
  })
  expect(detectMockupScreen(grainy, bounds)?.objectType).toBe('paper')
})

it('tells what bulges in its middle', () => {
  const shape = (width: number, height: number) => {
    const selection = emptySelection(width, height)
    const { mask } = selection
    for (let y = 0; y < height; y++) {
      const half = (width / 300) * (100 + 20 * Math.sin((y / height) * Math.PI) * 1.6)
      for (let x = 0; x < width; x++) if (Math.abs(x - width / 2) < half || y === 0) mask[y * width + x] = 255
    }
    return selectionOf(selection, mask)
  }
  expect(classifySelectionShape(shape(300, 100))).toBe('tube')
  expect(classifySelectionShape(shape(100, 300))).toBe('plane')
  expect(classifySelectionShape(emptySelection(10, 10))).toBe('plane')
})

it('reads what a provider has found, and nothing else', () => {
  const reply = (more: object, right = 900) =>
    JSON.stringify({
      quad: { topLeft: [100, 100], topRight: [right, 100], bottomRight: [right, 700], bottomLeft: [100, 700] },
      ...more,
    })
  const read = (text: string) => parseMockupSurfaceReply(text, 1000, 800)
  const fenced = `Here it is:\n\`\`\`json\n${reply({ blendStrength: 0.8, surfaceType: 'moss' })}\n\`\`\``
  expect(read(fenced)).toMatchObject({ blendStrength: 0.5, surfaceType: 'fabric', productType: 'unknown' })
  expect(read(reply({}, 1040))?.quad.topRight).toEqual([1000, 100])
  const nested = { success: true, object_type: 'mug', surfaces: [{ ...JSON.parse(reply({})), blendStrength: '0.3' }] }
  expect(read(JSON.stringify(nested))).toMatchObject({ productType: 'mug', blendStrength: 0.2 })
  for (const bad of [reply({}, 1060), reply({}, 104), reply({ success: false }), 'None', '{"quad": 3}', '} {'])
    expect(read(bad)).toBeUndefined()
})
