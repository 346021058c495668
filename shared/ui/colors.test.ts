import { expect, it } from 'vitest'
import { readColor } from '~/packages/core/brand/readColor'
import { colorOf, hsvOf } from './colors'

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
