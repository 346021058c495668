import { beforeEach, expect, it, vi } from 'vitest'
import { BrandAssetsClient } from './BrandAssetsClient'

const asked = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
beforeEach(() => {
  asked.mockReset()
  vi.stubGlobal('fetch', asked)
})

const clientOf = (token: string | null = 'token') =>
  new BrandAssetsClient({
    serviceToken: async () => token,
    userId: () => 'person',
    workspaceId: () => undefined,
    address: 'https://zorvex.example',
  })

it('fetches all folders, page by page', async () => {
  const folders = Array.from({ length: 1200 }, (_, id) => ({ id }))
  asked.mockImplementation(async (address) => {
    const offset = Number(new URL(address).searchParams.get('offset'))
    return Response.json({ data: folders.slice(offset, offset + 500), total: 1200 })
  })
  expect(await clientOf().listAllFolders()).toHaveLength(1200)
  expect(asked.mock.calls.map(([address]) => new URL(address).searchParams.get('offset'))).toEqual(['0', '500', '1000'])
})

it('says which request failed and how, and sends none without a token', async () => {
  asked.mockResolvedValue(new Response('Not found', { status: 404 }))
  await expect(clientOf().listFolders()).rejects.toThrow('BrandAssetsClient list-folders failed (404): Not found')
  await expect(clientOf(null).listAll()).rejects.toThrow('BrandAssetsClient: no service token')
  expect(asked).toHaveBeenCalledTimes(1)
})
