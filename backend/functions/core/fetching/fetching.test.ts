import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { isAway } from '~/backend/server/database/database'
import { callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'
import { fetchPublicFile } from './fetchPublicFile'
import { fetchPublicText } from './fetchPublicText'
import { isPublicAddress } from './openPublic'

const server = createServer((request, response) => {
  if (request.url === '/picture') return response.writeHead(200, { 'content-type': 'image/png' }).end('picture')
  if (request.url === '/film') return response.writeHead(206).end(`film ${request.headers.range}`)
  if (request.url === '/broken') {
    response.writeHead(200, { 'content-length': 99 }).write('begun', () => response.destroy())
    return
  }
  const location = request.url === '/moved' ? '/picture' : request.url === '/inside' ? 'http://10.0.0.1/' : '/circle'
  response.writeHead(302, { location }).end()
})
let address: string
const isAllowed = (ip: string) => ip === '127.0.0.1' || isPublicAddress(ip)

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => void server.close())

it.each([
  ['8.8.8.8', true],
  ['127.0.0.1', false],
  ['172.20.1.1', false],
  ['169.254.169.254', false],
  ['::1', false],
  ['::ffff:10.0.0.1', false],
  ['fd00::1', false],
  ['2606:4700::1111', true],
])('knows whether %s is public', (ip, isPublic) => {
  expect(isPublicAddress(ip)).toBe(isPublic)
})

it('follows a file to its new place, but not to an inner one', async () => {
  const file = await fetchPublicFile(`${address}/moved`, isAllowed)
  expect(await file.toArray()).toEqual([Buffer.from('picture')])
  await expect(fetchPublicFile(`${address}/inside`, isAllowed)).rejects.toThrow('not public')
  await expect(fetchPublicFile(`${address}/circle`, isAllowed)).rejects.toThrow('circle')
  await expect(fetchPublicFile(`${address}/picture`)).rejects.toThrow('not public')
  await expect(fetchPublicFile('file:///etc/passwd', isAllowed)).rejects.toThrow('not public')
})

it('asks for a piece of a film only', async () => {
  const piece = await fetchPublicFile(`${address}/film`, isAllowed, { range: 'bytes=10-20' })
  expect([piece.statusCode, String(Buffer.concat(await piece.toArray()))]).toEqual([206, 'film bytes=10-20'])
})

it('does not take a site that breaks off for a database that is away', async () => {
  const error = await fetchPublicText(`${address}/broken`, 1000, isAllowed).catch((problem: unknown) => problem)
  expect(error).toMatchObject({ code: 'ECONNRESET' })
  expect(isAway(error)).toBe(false)
})

it('copies only into the own folder, and nothing from this machine', async () => {
  const { client, userId } = await newPerson()
  const copy = (storage_key: string) =>
    callFunction(client, 'upload-from-url', { url: `${address}/picture`, storage_key })
  expect(await copy(`${crypto.randomUUID()}/picture.png`)).toEqual({ refused: 403 })
  expect(await copy(`${userId}/picture.png`)).toEqual({ refused: 400 })
})

it('keeps copies that were made to be looked at only where they became files of a workspace', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client, userId } = people.owner
  const [taken, left] = [`${userId}/taken.svg`, `${userId}/left.svg`]
  for (const storage_key of [taken, left]) {
    const url = 'https://halden.example/people/aiko-maeda.svg'
    await callFunction(client, 'upload-from-url', { url, storage_key, is_preview: true })
  }
  const file = { workspace_id: workspaceId, user_id: userId, name: 'Aiko', metadata: { storageKey: taken } }
  await client.from('assets').insert(file).throwOnError()
  const stored = async () => (await client.storage.from('assets').list(userId)).data?.map(({ name }) => name).toSorted()
  expect(await stored()).toEqual(['left.svg', 'taken.svg'])
  await runJobs('remove-files', new Date(Date.now() + 8 * 24 * 3600 * 1000), userId)
  expect(await stored()).toEqual(['taken.svg'])
})
