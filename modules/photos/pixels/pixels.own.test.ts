import 'fake-indexeddb/auto'
import { beforeEach, expect, it, vi } from 'vitest'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { persistLayerPixels } from './persistLayerPixels'
import { keepPixels, readPixels } from './pixelFiles'

let workspaceId: string
beforeEach(async () => {
  const team = await newTeam('editor')
  workspaceId = team.workspaceId
  const { session, userId } = team.people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
})

const pixels = (content: string) => new Blob([content], { type: 'image/png' })
const layer = (src: string): PhotoLayer => newLayer('Bowl', { x: 0, y: 0, width: 10, height: 10 }, { src })

it('stores pixels once, under a name that says what they show', async () => {
  const [first, again, other] = await Promise.all(
    ['red', 'red', 'blue'].map((one) => keepPixels(pixels(one), workspaceId)),
  )
  expect(again).toBe(first)
  expect(other).not.toBe(first)
  const inner = layer(first ?? '')
  const group = { ...newLayer('Group', inner.bounds, { type: 'group' }), children: [inner] }
  const drawn = layer(`data:image/png;base64,${btoa('green')}`)
  const [kept, stored] = await persistLayerPixels([group, drawn], workspaceId)
  expect(kept?.children?.[0]?.src).toBe(first)
  expect(stored?.src).toMatch(/photo-layers\/[\da-f]{64}\.png$/)
  // From the backend now, and a second save sends nothing.
  expect(await (await readPixels(first ?? '')).text()).toBe('red')
  const upload = vi.spyOn(backendClient.storage, 'from')
  await persistLayerPixels([group], workspaceId)
  expect(upload).not.toHaveBeenCalled()
  upload.mockRestore()
})

it('stops the save where pixels would be lost', async () => {
  const src = await keepPixels(pixels('yellow'), workspaceId)
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  await expect(persistLayerPixels([layer(src)], workspaceId)).rejects.toThrow(
    'Could not save the pixels for layer "Bowl"',
  )
  await expect(persistLayerPixels([layer('blob:gone')], workspaceId)).rejects.toThrow('Could not read the pixels')
  vi.restoreAllMocks()
  expect(await persistLayerPixels([layer(src)], workspaceId)).toMatchObject([{ src }])
})
