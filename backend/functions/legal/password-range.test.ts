import { expect, it } from 'vitest'
import { callFunction, newPerson, newVisitor } from '~/tools/testPeople'

it('passes on what is known of leaked passwords, and says when the service does not answer', async () => {
  const { client } = await newPerson()
  const ask = (prefix: string, who = client) => callFunction(who, 'password-range', { prefix })
  expect(await ask('5BAA6')).toEqual({
    isConnected: true,
    status: 200,
    range: expect.stringContaining('1E4C9B93F3F0682250B6CF8331B7EE68FD8:42'),
  })
  expect(await ask('00000')).toEqual({ isConnected: true, status: 503, range: '' })
  // Never more than the beginning of a hash.
  expect(await ask('5BAA61E4C9')).toEqual({ refused: 400 })
  expect(await ask('5BAA6', newVisitor())).toEqual({ refused: 401 })
})
