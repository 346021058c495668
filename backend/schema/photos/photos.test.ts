import { expect, it } from 'vitest'
import { askProjects, callFunction, newPerson, newTeam } from '~/tools/testPeople'

it('lets guests add pixels to the photos that they may change, and nobody replaces any', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { owner } = people
  const photo = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Bottle', product_mode: 'photo' }
  await askProjects(owner, 'POST', photo)
  const [editor, viewer] = [await newPerson('Ingrid'), await newPerson('Henrik')]
  const store = async ({ client }: typeof editor, name: string, upsert = false) => {
    const pixels = new Blob([crypto.randomUUID()], { type: 'image/png' })
    const path = `${workspaceId}/${name}`
    return (await client.storage.from('photo-layers').upload(path, pixels, { upsert })).error === null
  }
  expect(await store(editor, 'photo-layers/early.png')).toBe(false)
  for (const [{ email }, role] of [
    [editor, 'editor'],
    [viewer, 'viewer'],
  ] as const)
    await callFunction(owner.client, 'grant-design-access', { design_id: photo.id, email, role, notify: false })
  expect(await store(editor, 'photo-layers/cup.png')).toBe(true)
  expect(await store(editor, 'elsewhere/cup.png')).toBe(false)
  expect(await store(viewer, 'photo-layers/mug.png')).toBe(false)
  expect(await store(owner, 'photo-layers/cup.png', true)).toBe(false)
})
