import { expect, it } from 'vitest'
import {
  buildArrowPath,
  buildDecorativeShapePath,
  buildDiamondPath,
  buildPolygonPath,
  buildStarPath,
} from './builtPaths'

it('draws shapes in the box that they fill', () => {
  const star = buildStarPath(100, 100)
  expect(star).toMatch(/^M50,0 L61\.75\d*,33\.8\d* /)
  expect(star.match(/L/g)).toHaveLength(9)
  expect(buildPolygonPath(100, 50, 4)).toBe('M50,0 L100,25 L50,50 L0,25 Z')
  expect(buildDiamondPath(100, 50)).toBe('M50,0 L100,25 L50,50 L0,25 Z')
  expect(buildDecorativeShapePath(100, 200, 'wave')).toBe('M0,100 Q25,0 50,100 Q75,200 100,100 L100,200 L0,200 Z')
  expect(buildDecorativeShapePath(10, 20, 'cube')).toBe('M0,0 L10,0 L10,20 L0,20 Z')
})

it.each([
  ['right', 'M0,35 L60,35 L60,0 L100,50 L60,100 L60,65 L0,65 Z'],
  ['left', 'M100,35 L40,35 L40,0 L0,50 L40,100 L40,65 L100,65 Z'],
  ['up', 'M35,100 L35,40 L0,40 L50,0 L100,40 L65,40 L65,100 Z'],
  ['down', 'M35,0 L35,60 L0,60 L50,100 L100,60 L65,60 L65,0 Z'],
  ['around', ''],
])('draws an arrow that points %s', (direction, path) => {
  expect(buildArrowPath(100, 100, direction)).toBe(path)
})
