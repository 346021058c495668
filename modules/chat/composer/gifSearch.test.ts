import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, it } from 'vitest'
import { searchGifs } from './gifSearch'

const asked: string[] = []
const server = createServer((request, response) => {
  asked.push(request.url ?? '')
  const isKnown = request.url?.includes('api_key=kiln')
  response.writeHead(isKnown ? 200 : 403, { 'content-type': 'application/json' })
  response.end(JSON.stringify({ data: [{ id: 'cat' }] }))
})
await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
afterAll(() => server.close())

it('asks for what fits the words, or for what is liked, and says when it is refused', async () => {
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  expect(await searchGifs(' cats & dogs ', { address, key: 'kiln' })).toEqual([{ id: 'cat' }])
  await searchGifs(' ', { address, key: 'kiln' })
  expect(asked).toEqual([
    '/search?api_key=kiln&limit=25&rating=g&q=cats+%26+dogs&offset=0',
    '/trending?api_key=kiln&limit=25&rating=g',
  ])
  await expect(searchGifs('cats', { address, key: '' })).rejects.toThrow('Failed to search GIFs')
})
