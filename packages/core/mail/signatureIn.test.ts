import { expect, it } from 'vitest'
import { signatureIn } from './signatureIn'

const writer = { name: 'Ingrid Solberg', email: 'ingrid@nordhem.example' }

it.each([
  ['Best,\nIngrid Solberg\nHead of buying | Nordhem Living\n+47 22 33 44 55', ['Nordhem Living', 'Head of buying']],
  ['Hilsen Ingrid\n\nIngrid Solberg\nNordhem Living\nwww.nordhem.example', ['Nordhem Living', undefined]],
  ['Ingrid\nBuyer\nA Company of Another Name\nTel: 22 33 44 55', ['A Company of Another Name', 'Buyer']],
  ['Thank you\nIngrid\nSent from my phone', [undefined, undefined]],
  // Whether it is a company or a title nobody can say.
  ['Ingrid\nGreen Fingers', [undefined, undefined]],
  ['Ingrid\nP.S.\nThe blue ones are better.', [undefined, undefined]],
  ['We meet on Friday, in Oslo', [undefined, undefined]],
])('reads where the writer of "%s" works, and as what', (text, [company, jobTitle]) => {
  expect(signatureIn(text, writer)).toMatchObject({ company, jobTitle })
})
