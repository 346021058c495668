import { expect, it } from 'vitest'
import { moveLayer } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { blendChannel, blendPixels } from './blendPixels'
import { unitsOf } from './Compositor'
import { warpedLayerSize } from './drawImageOnQuad'
import { blurPixels, changeColors } from './filters'
import { intensityAt } from './intensityProfile'
import { layerMove } from './layerMove'
import { layerPaintBounds } from './layerPaintBounds'
import { ObjectIdentityMap, structuralSignature } from './layerSignature'
import { type Corner, perspectiveOf } from './perspective'

it('mixes colours as each mode does', () => {
  const cases: [string, number, number, number][] = [
    ['linear-burn', 200, 100, 45],
    ['subtract', 200, 100, 100],
    ['divide', 10, 0, 255],
    ['vivid-light', 128, 0, 0],
    ['vivid-light', 0, 255, 255],
    ['linear-light', 100, 200, 245],
    ['pin-light', 100, 20, 40],
    ['hard-mix', 128, 128, 255],
    ['no such mode', 10, 77, 77],
  ]
  for (const [mode, below, above, result] of cases)
    expect([mode, blendChannel(below, above, mode)]).toEqual([mode, result])
})

it('lays the plain colour down where nothing lies beneath', () => {
  const target = new Uint8ClampedArray([0, 0, 0, 0, 200, 200, 200, 255, 9, 9, 9, 9])
  const source = new Uint8ClampedArray([100, 50, 25, 255, 100, 100, 100, 255, 1, 1, 1, 0])
  blendPixels(target, source, 1, 'linear-burn')
  expect([...target]).toEqual([100, 50, 25, 255, 45, 45, 45, 255, 9, 9, 9, 9])
})

const layer = (name: string, more: Partial<PhotoLayer> = {}) =>
  newLayer(name, { x: 0, y: 0, width: 100, height: 50 }, { id: name, ...more })

it('hides what is clipped together with the layer that clips it', () => {
  const clippingMask = true
  const layers = [
    layer('c', { clippingMask }),
    layer('b', { clippingMask }),
    layer('a'),
    layer('z', { clippingMask }),
    layer('y', { visible: false }),
  ]
  expect(unitsOf(layers).map(({ base, clipped }) => [base.id, ...clipped.map(({ id }) => id)])).toEqual([
    ['a', 'b', 'c'],
  ])
})

it('knows how far a layer paints', () => {
  const shadow = { enabled: true, offsetX: 0, offsetY: -20, blur: 0, spread: 5, color: '#000000', opacity: 1 }
  expect(layerPaintBounds(layer('a', { effects: { shadow } }))).toEqual({ x: -25, y: -25, width: 150, height: 100 })
  expect(layerPaintBounds(layer('a', { rotation: 90 }))?.width).toBeCloseTo(50)
  const stroke = { enabled: true, color: '#000000', opacity: 100, width: 10, position: 'center' as const }
  expect(layerPaintBounds(layer('g', { type: 'group', children: [layer('a', { effects: { stroke } })] }))?.x).toBe(-5)
})

it('keeps a finished layer for as long as it looks the same', () => {
  const identity = new ObjectIdentityMap()
  const signature = (more: Partial<PhotoLayer>) => structuralSignature(layer('a', more), identity)
  expect(signature({ opacity: 0.5, blendMode: 'screen' })).toBe(signature({}))
  expect(signature({ effects: { blur: { enabled: true, radius: 3 } } })).not.toBe(
    signature({ effects: { blur: { enabled: true, radius: 4 } } }),
  )
  expect(signature({ src: `data:${'x'.repeat(5000)}` }).length).toBeLessThan(300)
})

it('steps softly from one strength to the next', () => {
  const stops = [
    { position: 0, intensity: 0 },
    { position: 1, intensity: 1 },
  ]
  expect([-1, 0.25, 0.5, 2].map((at) => intensityAt(stops, at))).toEqual([0, 0.15625, 0.5, 1])
})

it('lays a picture between corners as a camera sees it', () => {
  const trapezoid: Corner[] = [
    [20, 0],
    [100, 0],
    [120, 50],
    [0, 50],
  ]
  expect(warpedLayerSize(trapezoid).width).toBe(100)
  const { place, find } = perspectiveOf(trapezoid)
  // The middle lies where the straight lines between the corners cross.
  expect(place(0.5, 0.5)).toEqual({ x: 60, y: expect.closeTo(20) })
  expect([place(1, 1), place(0, 1)]).toEqual([
    { x: expect.closeTo(120), y: expect.closeTo(50) },
    { x: expect.closeTo(0), y: expect.closeTo(50) },
  ])
  expect(find(place(0.3, 0.8))).toEqual({ x: expect.closeTo(0.3), y: expect.closeTo(0.8) })
  // A corner that was pulled across the picture leaves no flat one; all places are there still.
  const folded = perspectiveOf([
    [0, 0],
    [100, 0],
    [20, 20],
    [0, 100],
  ])
  expect(folded.place(0.5, 0.5)).toEqual({ x: 30, y: 30 })
  expect(folded.find({ x: 30, y: 30 })).toEqual({ x: expect.closeTo(0.5), y: expect.closeTo(0.5) })
})

it('blurs as browsers do, also where canvases know no filters', () => {
  const [width, height] = [41, 41]
  const data = new Uint8ClampedArray(width * height * 4)
  // The left half is opaque red, the other one clear.
  for (let at = 0; at < data.length; at += 4) if ((at / 4) % width <= 20) data.set([255, 0, 0, 255], at)
  blurPixels({ data, width, height }, 4)
  const opacityAt = (x: number) => data[(20 * width + x) * 4 + 3] ?? 0
  expect(Math.abs(opacityAt(20) - opacityAt(21))).toBeLessThan(30)
  expect(opacityAt(20) + opacityAt(21)).toBeGreaterThan(245)
  expect([opacityAt(8), opacityAt(36)]).toEqual([expect.any(Number), 0])
  // What is clear gives no black to what isn't.
  expect(data[(20 * width + 24) * 4]).toBeGreaterThan(250)
  const colors = { data: new Uint8ClampedArray([200, 100, 50, 255]), width: 1, height: 1 }
  changeColors(colors, 'saturate', 0)
  expect(new Set(colors.data.subarray(0, 3)).size).toBe(1)
})

it('tells a group that was moved as a whole from one that looks different', () => {
  const group = (...children: PhotoLayer[]) => layer('g', { type: 'group', children })
  const before = group(layer('a'), layer('b', { rotation: 30 }))
  const after = moveLayer(before, 12, -3)
  const [a, b] = after.children ?? []
  expect(layerMove(before, after)).toEqual({ x: 12, y: -3 })
  expect(layerMove(before, { ...after, children: a && [a] })).toBeUndefined()
  expect(layerMove(before, { ...after, children: a && b && [a, { ...b, rotation: 31 }] })).toBeUndefined()
  const held = group(layer('a', { psdLayerMask: { enabled: true, src: 'mask' } }))
  expect(layerMove(held, moveLayer(held, 1, 1))).toBeUndefined()
})
