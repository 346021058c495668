import { expect, it } from 'vitest'
import { firstBrush } from './brushRecord'
import { startStroke } from './brushSettings'
import { blendNormal, brushBlendFunction } from './blendColors'
import { buildBrushTip, tipShapes } from './brushTip'
import { PixelBuffer } from './PixelBuffer'
import { createDabPlacer } from './placeDabs'
import { eraseDab, stampBrushDab } from './stampDab'

const settings = {
  ...firstBrush,
  size: 8,
  hardness: 100,
  color: [200, 40, 20] as [number, number, number],
  eraser: false,
}
const dab = { size: 8, angle: 0, roundness: 1, textureDepth: 0, color: settings.color, flowMul: 1, opacityMul: 1 }

it('builds tips from size, edge and form', () => {
  expect([...buildBrushTip(1.2, 0, 0, 1)]).toEqual([255])
  const soft = buildBrushTip(9, 0, 0, 1)
  expect([soft[40], soft[36], soft[0]]).toEqual([255, 54, 0])
  expect(buildBrushTip(9, 100, 0, 0)).toEqual(buildBrushTip(9, 100, 0, 0.05))
  const covered = tipShapes.map((shape) => buildBrushTip(32, 100, 0, 1, { shape }).filter(Boolean).length)
  expect(covered.map((count) => Math.round(count / 10.24))).toEqual([79, 100, 44, 13])
})

it('paints only inside of the pixels, and erases without changing colours', () => {
  const buffer = new PixelBuffer(10, 10)
  stampBrushDab(buffer, 0, 0, settings, { ...dab, opacityMul: 0.5 }, firstBrush, startStroke(1))
  expect(buffer.getPixel(0, 0)).toEqual([200, 40, 20, 128])
  expect(buffer.getPixel(9, 9)).toEqual([0, 0, 0, 0])
  eraseDab(buffer, 0, 0, 8, 100, 25, 100, 1, false)
  expect(buffer.getPixel(0, 0)).toEqual([200, 40, 20, 64])
  const twice = {
    ...firstBrush,
    dualBrush: { ...firstBrush.dualBrush, enabled: true, count: 0, scatter: 0, size: 4, hardness: 100 },
  }
  stampBrushDab(buffer, 5, 5, settings, { ...dab, size: 1, opacityMul: 0.5 }, twice, startStroke(1))
  expect(buffer.getPixel(5, 6)[3]).toBe(64)
})

it('mixes colours by the mode, and lays down the plain one where nothing was', () => {
  expect(blendNormal(255, 0, 0, 128, 0, 0, 255, 255)).toEqual([128, 0, 127, 255])
  expect(brushBlendFunction('multiply')(128, 255, 0, 255, 100, 100, 100, 255)).toEqual([50, 100, 0, 255])
  expect(brushBlendFunction('hue')).toBe(blendNormal)
  const buffer = new PixelBuffer(1, 1)
  buffer.blend = brushBlendFunction('multiply')
  buffer.blendPixel(0, 0, 200, 40, 20, 255)
  expect(buffer.getPixel(0, 0)).toEqual([200, 40, 20, 255])
})

it('sets presses at even distances, whatever the pointer reports', () => {
  const pressed = (reports: number[]) => {
    const places: number[] = []
    const placer = createDabPlacer(({ x }) => {
      places.push(Math.round(x * 10) / 10)
      return 5
    })
    for (const x of reports) placer.add({ x, y: 0, pressure: 1 })
    placer.end()
    return places
  }
  expect(pressed([0, 40])).toEqual([0, 5, 10, 15, 20, 25, 30, 35, 40])
  expect(pressed([0, 3, 4, 11, 38, 40])).toEqual(pressed([0, 40]))
})
