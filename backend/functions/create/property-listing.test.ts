import { expect, it } from 'vitest'
import { callFunction, newPerson } from '~/tools/testPeople'

it('finds the listing of a house, and says where there is none', async () => {
  const { client } = await newPerson()
  const find = (search_term: string) => callFunction(client, 'property-listing', { search_key: 'number', search_term })
  expect(await find('7-114')).toEqual({
    isConnected: true,
    listing: {
      values: { address: 'Storgata 4, Halden', price: '4200000', bedrooms: '3' },
      photos: ['https://listings.example/7-114/front.jpg'],
    },
  })
  expect(await find('nowhere')).toEqual({ isConnected: true, listing: null })
})
