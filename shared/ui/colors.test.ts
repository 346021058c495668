import { expect, it } from 'vitest'
import { readColor } from '~/packages/core/brand/readColor'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { colorOf, colorFormats, hsvOf, writeColor } from './colors'

it.each([
  '#33483f',
  '#b9563a',
  '#2843dc',
  '#ff0000',
  '#00ff00',
  '#0000ff',
  '#ffff00',
  '#808080',
  '#000000',
  '#ffffff80',
])('finds %s again after picking', (color) => expect(colorOf(hsvOf(color))).toBe(color))

it.each([
  ['33483F', '#33483f'],
  ['#abc', '#aabbcc'],
  ['rgb(51, 72, 63)', '#33483f'],
  ['rgb(300, 0, 0)', undefined],
  ['#12345', undefined],
  ['pine', undefined],
])('reads the colour "%s"', (text, color) => expect(readColor(text)).toBe(color))

it.each([
  ['#abcd', '#aabbccdd'],
  ['rgba(51, 72, 63, 0.5)', '#33483f80'],
  ['rgb(51 72 63 / 50%)', '#33483f80'],
  ['hsl(154, 17%, 24%)', '#33483f'],
  ['hsla(0, 100%, 50%, 0)', '#ff000000'],
  ['rgb(1, 2)', undefined],
  ['', undefined],
])('reads the colour of CSS "%s"', (text, color) => expect(parseCssColor(text)).toBe(color))

it.each(colorFormats)('writes a colour as %s so that it is read again', (format) => {
  for (const color of ['#ff0000', '#808080', '#000000', '#ffffff', '#00ffff'])
    expect(parseCssColor(writeColor(color, format))).toBe(color)
})
