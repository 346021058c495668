import { expect, it } from 'vitest'
import { readAlphaColor, writeAlphaColor } from './alphaColor'

it.each([
  ['#0A141E', '#0a141e', 100],
  ['#0a141e40', '#0a141e', 25],
  ['rgba(10, 20, 30, 0.25)', '#0a141e', 25],
  ['rgb(10, 20, 30)', '#0a141e', 100],
  ['transparent', '#000000', 0],
  [undefined, '#000000', 100],
])('reads %s', (paint, color, opacity) => expect(readAlphaColor(paint)).toEqual({ color, opacity }))

it('writes every percentage so that it is read again', () => {
  for (let opacity = 0; opacity <= 100; opacity++) {
    expect(readAlphaColor(writeAlphaColor({ color: '#0a141e', opacity })).opacity).toBe(opacity)
  }
})
