import { expect, it } from 'vitest'
import { readConfig } from './wizardConfig'

it.each([
  ['  ', null],
  ['{"steps": []}', { steps: [] }],
  ['{"steps": [', undefined],
  // A list or a number is no description of steps.
  ['[1]', undefined],
  ['3', undefined],
])('reads the steps %j', (text, config) => {
  expect(readConfig(text)).toEqual(config)
})
