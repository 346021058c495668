import { expect, it } from 'vitest'
import { isProviderAvailableForBrand, providersForBrand } from './brands'

const services = new Map([
  ['drive', {}],
  ['ads', { availableForBrands: ['Glimmora'] }],
])

it.each([
  ['GLIMMORA', ['drive', 'ads']],
  ['zorvex', ['drive']],
  [undefined, ['drive', 'ads']],
])('offers the brand %s the services %j', (brand, ids) => {
  expect([...providersForBrand(services, brand).keys()]).toEqual(ids)
})

it('holds back no service that it does not know', () => {
  expect(isProviderAvailableForBrand(services, 'new', 'zorvex')).toBe(true)
})
