/*
 * Checks what is offered, held and asked for in different countries, mostly by calling the
 * provider's functions directly in this process. Stubbed settings make the account look connected
 * for each test and are removed afterwards. The last test goes through the edge function instead,
 * to see what people of different roles are told.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { readAddressStatus, sendAddress } from './businessAddress'
import { findHeldNumbers } from './heldNumbers'
import { findNumbersForSale } from './numbersForSale'

beforeEach(() => {
  // The settings are read from the environment at each call, not on import, so stubbing them here
  // is early enough.
  for (const name of ['TWILIO_ACCOUNT', 'TWILIO_KEY', 'TWILIO_KEY_SECRET', 'TWILIO_APP']) vi.stubEnv(name, 'kiln')
})
afterEach(() => vi.unstubAllEnvs())

it('lists numbers with their price, and none where the provider has no such kind', async () => {
  expect(await findNumbersForSale('GB', 'local')).toEqual([
    { phoneNumber: '+442079460150', place: 'London', monthlyPrice: 1.15, currency: 'USD' },
  ])
  // An empty list, not an error: a 404 from the provider becomes an empty object, and a missing
  // list counts as no numbers.
  expect(await findNumbersForSale('NO', 'mobile')).toEqual([])
  expect(await findNumbersForSale('NO', 'tollfree')).toEqual([])
  const held = { phoneNumber: '+442079460151', friendlyName: 'Reception', twilioSid: 'PN1' }
  // Others buy here meanwhile.
  expect(await findHeldNumbers('GB', 'local')).toContainEqual(held)
  expect(await findHeldNumbers('SE', 'local')).toEqual([])
})

it('sends an address to the countries that ask for one', async () => {
  const about = {
    businessName: 'Kiln',
    streetAddress: 'Ovn 1',
    city: 'Oslo',
    region: '',
    postalCode: '0150',
    email: 'a@kiln.example',
    known: {},
  }
  const send = (countryCode: string) => sendAddress({ ...about, countryCode, numberType: 'local' })
  // The array awaits one country before it sends the next, so the statuses stand in the order of
  // the calls.
  expect([(await send('GB')).status, (await send('DE')).status]).toEqual(['approved', 'pending'])
  await expect(send('FR')).rejects.toThrow('This country also wants to see papers at Twilio: Company register')
  expect(await readAddressStatus('BU1')).toBe('approved')
})

it('says to administrators alone that telephony is not connected', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const search = ({ client }: typeof people.owner) =>
    callFunction(client, 'telecom-search-numbers', { workspaceId, countryCode: 'NO', type: 'local' })
  expect(await search(people.owner)).toMatchObject({ isConnected: false, numbers: [], ownedNumbers: [] })
  expect(await search(people.editor)).toEqual({ refused: 403 })
})
