import { expect, it } from 'vitest'
import { analyzeLogoBackground, dominantColors, isPaleSign } from './logoAnalysis'

type Dot = [red: number, green: number, blue: number, opacity?: number]
const dots = (count: number, [red, green, blue, opacity = 255]: Dot) =>
  Array.from({ length: count }, () => [red, green, blue, opacity]).flat()
const white: Dot = [255, 255, 255]
const pine: Dot = [51, 72, 40]
const ochre: Dot = [200, 164, 92]
const clear: Dot = [200, 20, 20, 0]

it.each([
  ['two colours on white', [...dots(90, white), ...dots(50, clear), ...dots(20, pine), ...dots(15, ochre)], undefined],
  ['its ground left out', [...dots(90, ochre), ...dots(20, pine)], '#c8a45c'],
])('finds the colours of a logo: %s', (_, pixels, excluded) => {
  const found = dominantColors(pixels, excluded)
  expect(found?.primary).toBe(excluded ? '#334828' : '#c8a45c')
  expect(found?.secondary).toMatch(excluded ? /^#[\da-f]{6}$/ : '#334828')
})

it.each([
  [
    'red and yellow, with orange where they meet',
    [
      [210, 30, 40, 900],
      [250, 210, 40, 700],
      [255, 128, 0, 12],
    ],
    ['#d21e28', '#fad228'],
  ],
  [
    'blue beside turquoise',
    [
      [30, 80, 200, 900],
      [30, 180, 190, 500],
    ],
    ['#1e50c8', '#1eb4be'],
  ],
  [
    'brown and beige on white, with all that lies between',
    [
      [107, 68, 35, 900],
      [232, 214, 180, 300],
      [213, 213, 173, 40],
      [190, 184, 150, 40],
    ],
    ['#6b4423', '#e8d6b4'],
  ],
] as [string, [number, number, number, number][], string[]][])(
  'takes only colours that are in it: %s',
  (_, shades, colors) => {
    const found = dominantColors(shades.flatMap(([red, green, blue, count]) => dots(count, [red, green, blue])))
    expect([found?.primary, found?.secondary].toSorted()).toEqual(colors.toSorted())
  },
)

it('takes no edge of letters for the second colour of a logo', () => {
  const edges: Dot[] = [
    [213, 213, 173],
    [190, 184, 150],
    [165, 160, 120],
    [226, 224, 196],
  ]
  const found = dominantColors([...dots(900, [107, 68, 35]), ...edges.flatMap((edge) => dots(40, edge))])
  expect(found?.primary).toBe('#6b4423')
  expect(edges.map((edge) => `#${edge.map((part = 0) => part.toString(16)).join('')}`)).not.toContain(found?.secondary)
})

it('takes the mean of a logo in black and white, and nothing from one that cannot be seen', () => {
  expect(dominantColors([...dots(9, [20, 20, 20]), ...dots(9, white)])?.primary).toBe('#141414')
  expect(dominantColors(dots(9, clear))).toBeNull()
})

it.each([
  ['nothing', dots(9, clear), { transparentRatio: 1, backgroundColor: null, backgroundUniformity: 0 }],
  ['a colour', dots(9, pine), { transparentRatio: 0, backgroundColor: '#334828', backgroundUniformity: 1 }],
  [
    'a colour that fills most of its edge',
    [...dots(6, white), ...dots(3, pine)],
    { transparentRatio: 0, backgroundColor: '#ffffff', backgroundUniformity: 5 / 8 },
  ],
])('sees that a logo stands on %s', (_, pixels, background) => {
  expect(analyzeLogoBackground(pixels, 3, 3)).toEqual(background)
})

it.each([
  ['white letters on nothing', [...dots(20, clear), ...dots(9, white), ...dots(3, pine)], true],
  ['dark letters on nothing', [...dots(20, clear), ...dots(9, pine), ...dots(3, white)], false],
  ['white letters with their own ground', [...dots(20, pine), ...dots(30, white)], false],
  ['nothing to be seen', dots(9, clear), false],
])('puts on a dark ground only what paper would swallow: %s', (_, pixels, isPale) => {
  expect(isPaleSign(pixels)).toBe(isPale)
})
