import { expect, it } from 'vitest'
import { fillPlaceholders } from './fillPlaceholders'

it.each([
  ['From {{name}}.', 'Halden Inc.', 'From Halden Inc.'],
  ['From {{name}}. Thanks', 'Halden', 'From Halden. Thanks'],
  ['بمبلغ {{name}}.', '\u200f25.000 د.ب.\u200f', 'بمبلغ \u200f25.000 د.ب.\u200f'],
  ['From {{name}}...', 'Halden Inc.', 'From Halden Inc....'],
])('ends a sentence once: %s', (text, name, written) => {
  expect(fillPlaceholders(text, { name })).toBe(written)
})
