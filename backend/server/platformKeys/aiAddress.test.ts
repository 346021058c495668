import { expect, it } from 'vitest'
import { aiAddress } from './aiAddress'

it.each([
  ['https://ai.example', 'https://ai.example'],
  ['https://ai.example/', 'https://ai.example'],
  [' https://ai.example/v1 ', 'https://ai.example'],
  ['https://ai.example/models/v1/', 'https://ai.example/models'],
  ['https://ai.example/v10', 'https://ai.example/v10'],
  [undefined, ''],
])('asks the provider at "%s" as it is written down', (typed, address) => expect(aiAddress(typed)).toBe(address))
