/*
 * Covers the three ways a sheet request can end: the text of the sheet, a 401 or 400 handed on as
 * data, and a refusal of the call itself.
 */
import { expect, it } from 'vitest'
import { callFunction, newPerson } from '~/tools/testPeople'

it('reads a public Google sheet, and says of a private one that it may not', async () => {
  const { client } = await newPerson()
  const ask = (body: object) => callFunction(client, 'fetch-google-sheet', body)
  const id = 'a-sheet-that-anybody-may-read'
  expect(await ask({ id })).toEqual({ status: 200, text: 'Article,Price\n00417,12.5\n' })
  expect(await ask({ id: 'a-sheet-that-is-private' })).toEqual({ status: 401, text: '' })
  expect(await ask({ id, key: 'wrong' })).toMatchObject({ status: 400, text: expect.stringContaining('not valid') })
  // This id fails the pattern of the body, so no address is built from it.
  expect(await ask({ id: '../../other' })).toEqual({ refused: 400 })
})
