/*
 * Checks the colour arithmetic of the palettes without an editor: that a seed gives a repeatable
 * palette, that colours are swapped in one pass, how sources share out targets, and that letters
 * end at a contrast of 4.5 or more.
 */
import { expect, it } from 'vitest'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { assignPaletteColors, buildRecolorMap, generateHarmonyPalette, readableText, replaceColors } from './palettes'

it('makes one palette of a seed, and others of others', () => {
  expect(generateHarmonyPalette(7)).toEqual(generateHarmonyPalette(7))
  expect(new Set([1, 2, 3, 4].map((seed) => generateHarmonyPalette(seed).colors.join())).size).toBe(4)
  expect(generateHarmonyPalette(7).colors).toHaveLength(5)
})

it('lets two colours change places, and takes no part of a colour for one', () => {
  const swap = new Map([
    ['#ffffff', '#111111'],
    ['#111111', '#ffffff'],
  ])
  // #fff and rgb(17, 17, 17) are read as six digits before the lookup. The half-transparent white
  // stays, as toHexColor finds no colour in it.
  expect(replaceColors('#fff rgb(17, 17, 17) #FFF0AA rgba(255,255,255,0.5)', swap)).toBe(
    '#111111 #ffffff #FFF0AA rgba(255,255,255,0.5)',
  )
})

it('gives each colour one of its own as long as there are some, and keeps white paper white', () => {
  const given = assignPaletteColors(['#000000', '#111111', '#222222'], ['#0a0a0a', '#eeeeee'])
  expect(new Set([given.get('#000000'), given.get('#111111')]).size).toBe(2)
  // The first two sources use up both targets, so the third picks its nearest from the whole
  // palette again.
  expect(given.get('#222222')).toBe('#0a0a0a')
  const used = (hex: string, context: 'text' | 'background' | 'other') => ({ hex, context, count: 1 })
  const map = buildRecolorMap(
    [used('#ffffff', 'background'), used('#ecdcc6', 'background'), used('#ffffff', 'text'), used('#33483f', 'other')],
    ['#c6d3dc', '#1d2433'],
  )
  // White is left out of the map, and #c6d3dc is the one light target for grounds.
  expect(map.background).toEqual(new Map([['#ecdcc6', '#c6d3dc']]))
  expect(map.other.get('#33483f')).toBe('#1d2433')
})

it.each([
  ['#1d2433', '#31558c'],
  ['#ffffff', '#f4ead9'],
  ['#777777', '#808080'],
])('makes letters of %s readable on %s', (color, ground) =>
  expect(contrastOf(readableText(color, ground), ground)).toBeGreaterThanOrEqual(4.5),
)
