// @vitest-environment node
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { refusalWords } from '~/packages/db/refusalWords'
import { newTeam } from '~/tools/testPeople'
import { sendPixels } from './pixelFiles'

it('takes pixels that lie there already for stored, in whatever language that is told', async () => {
  const { workspaceId, people } = await newTeam('editor')
  await backendClient.auth.setSession(people.editor.session)
  refusalWords.translate = async () => 'Esto ya existe'
  const address = `/storage/v1/object/public/photo-layers/${workspaceId}/photo-layers/${crypto.randomUUID()}.png`
  const pixels = new Blob(['red'], { type: 'image/png' })
  expect([await sendPixels(address, pixels), await sendPixels(address, pixels)]).toEqual([true, true])
})
