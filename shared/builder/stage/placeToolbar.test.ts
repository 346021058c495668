import { expect, it } from 'vitest'
import { barPlace } from './placeToolbar'

const [bar, room] = [
  { width: 200, height: 34 },
  { width: 800, height: 600 },
]
const line = { x: 50, y: 100, width: 600, height: 30 }

it.each([
  ['above a line', line, () => false, { x: 50, y: 58 }],
  ['at the other end, where words stand above', line, ({ x }: { x: number }) => x < 100, { x: 450, y: 58 }],
  ['below, where all above is taken', line, ({ y }: { y: number }) => y < 100, { x: 50, y: 138 }],
  ['above, where it hides something everywhere', line, () => true, { x: 50, y: 58 }],
  ['inside a section at the upper edge', { ...line, y: -20, height: 500 }, () => false, { x: 50, y: 8 }],
  [
    'at the end of one, where words stand at its beginning',
    { ...line, y: -20, height: 500 },
    ({ x }: { x: number }) => x < 100,
    { x: 450, y: 8 },
  ],
  ['within the room', { ...line, x: 700, width: 90 }, () => false, { x: 600, y: 58 }],
])('places the bar %s', (_, part, hides, place) => expect(barPlace(part, bar, room, hides)).toEqual(place))
