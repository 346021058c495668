import { expect, it } from 'vitest'
import { splitDomain } from './domains'

it.each([
  ['halden.example', { sld: 'halden', tld: 'example' }],
  [' Shop.Halden.co.uk ', { sld: 'shop.halden.co', tld: 'uk' }],
  ['halden', undefined],
  ['halden.', undefined],
])('splits %s for the registrar', (typed, parts) => expect(splitDomain(typed)).toEqual(parts))
