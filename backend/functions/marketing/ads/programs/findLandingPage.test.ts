import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { findLandingPage } from './findLandingPage'

const places: Record<string, string> = { '/old': '/summer', '/inside': 'http://10.0.0.1/', '/circle': '/circle' }
const server = createServer(({ url = '' }, response) => {
  const location = places[url]
  if (location) response.writeHead(302, { location }).end()
  else response.writeHead(url === '/summer' ? 200 : 404).end()
})
let address: string
const isAllowed = (ip: string) => ip === '127.0.0.1'

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => void server.close())

it('says which page people find behind a link, and looks at no inner one', async () => {
  const found = (path: string) => findLandingPage(address + path, isAllowed)
  expect(await found('/old')).toEqual({ reachable: true, final_url: `${address}/summer`, status_code: 200 })
  expect(await found('/gone')).toMatchObject({ reachable: false, status_code: 404 })
  expect(await found('/circle')).toEqual({ reachable: false, error: 'The page leads in a circle' })
  await expect(found('/inside')).rejects.toThrow('not public')
  await expect(findLandingPage(`${address}/summer`)).rejects.toThrow('not public')
})
