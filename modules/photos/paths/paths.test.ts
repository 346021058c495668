import { expect, it } from 'vitest'
import { newLayer, type PathCommand, type PhotoContent, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { signedArea } from '~/shared/drawing/vectors/paths/winding'
import { flattenPathToRings } from '~/shared/drawing/vectors/paths/flattenPath'
import type { BooleanOperation } from '~/shared/drawing/vectors/paths/combinePaths'
import { combineLayers } from './combineLayers'
import { outlineCommands, rectPathCommands, shiftPathToOrigin } from './layerPaths'

const shape = (kind: string, x: number, y: number, side: number, more: Partial<PhotoLayer> = {}): PhotoLayer =>
  newLayer(
    `${kind} ${x}`,
    { x, y, width: side, height: side },
    {
      type: 'shape',
      shapeData: { kind, fillColor: [x, 0, 0], strokeColor: null, strokeWidth: 0 },
      ...more,
    },
  )

/** Holes run the other way round, so that they count against it. */
const areaOf = (commands: PathCommand[]) =>
  Math.abs(flattenPathToRings({ commands, fillRule: 'nonzero' }, 60).reduce((sum, ring) => sum + signedArea(ring), 0))

const contentOf = (layers: PhotoLayer[]): PhotoContent => ({ layers, width: 500, height: 500, dpi: 72 })

it('rounds corners no further than half a side, each by itself', () => {
  expect(
    rectPathCommands(100, 50)
      .map(({ type }) => type)
      .join(''),
  ).toBe('MLLLZ')
  expect(rectPathCommands(100, 50, 40)[0]).toEqual({ type: 'M', x: 25, y: 0 })
  expect(
    rectPathCommands(100, 50, [10, 0, 0, 0])
      .map(({ type }) => type)
      .join(''),
  ).toBe('MLLLLCZ')
  expect(shiftPathToOrigin([{ type: 'Z' }])).toEqual({ commands: [], bounds: { x: 0, y: 0, width: 0, height: 0 } })
})

it.each<[BooleanOperation, number]>([
  ['union', 17_500],
  ['subtract', 7500],
  ['intersect', 2500],
  ['exclude', 15_000],
])('combines two squares that overlap: %s', (operation, area) => {
  const layers = [
    shape('rectangle', 50, 50, 100),
    newLayer('Between', { x: 0, y: 0, width: 9, height: 9 }),
    shape('rectangle', 0, 0, 100),
  ]
  const change = combineLayers(contentOf(layers), new Set(layers.map(({ id }) => id)), operation)
  const [between, made] = change?.layers ?? []
  expect([between?.name, made?.name, made?.pathData?.fillColor]).toEqual(['Between', 'rectangle 0', [0, 0, 0]])
  expect(made && areaOf(outlineCommands(made))).toBeCloseTo(area)
})

it('cuts a turned square out of a circle, and says where nothing is left', () => {
  const circle = shape('ellipse', 0, 0, 200)
  const square = shape('rectangle', 70, 70, 60, { rotation: 45 })
  const both = new Set([circle.id, square.id])
  const cut = combineLayers(contentOf([square, circle]), both, 'subtract')?.layers[0]
  expect(Math.abs((cut ? areaOf(outlineCommands(cut)) : 0) - (Math.PI * 100 ** 2 - 60 ** 2))).toBeLessThan(20)
  expect(cut?.bounds).toEqual({ x: 0, y: 0, width: 200, height: 200 })

  const far = shape('rectangle', 300, 300, 50)
  expect(combineLayers(contentOf([far, circle]), new Set([far.id, circle.id]), 'intersect')).toBeNull()
})
