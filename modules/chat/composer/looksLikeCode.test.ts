import { expect, it } from 'vitest'
import { looksLikeCode } from './looksLikeCode'

it.each([
  [true, 'It failed:\n  File "kiln.py", line 3, in fire'],
  [true, 'const cone = 6;\nfire(cone);\nAnd then we wait'],
  [true, '$ npm start\nDone'],
  [true, '{\n  "cone": 6,\n  "glaze": "celadon"\n}'],
  [false, 'const cone = 6; fire(cone);'],
  [false, 'The kiln is free.\nWho wants it?'],
  [
    false,
    'Dear all,\nthe studio is closed on Monday.\nSee you on Tuesday\nLeila\nHalden Ceramics\nif you need me, call',
  ],
])('%s for %j', (isCode, text) => {
  expect(looksLikeCode(text)).toBe(isCode)
})
