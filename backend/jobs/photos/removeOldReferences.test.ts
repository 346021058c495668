import { expect, it } from 'vitest'
import { newPerson, newTeam, runJobs } from '~/tools/testPeople'

it('lets members show a picture to a provider for a while, and nobody else', async () => {
  const { workspaceId, people } = await newTeam('editor')
  const files = people.editor.client.storage.from('assets')
  const path = `${workspaceId}/mockup-ref/mug.png`
  const stored = await files.upload(path, new Blob(['mug'], { type: 'image/png' }))
  expect(stored.error).toBeNull()
  const { data } = await files.createSignedUrl(path, 900)
  expect(await (await fetch(data?.signedUrl ?? '')).text()).toBe('mug')
  const stranger = await newPerson()
  const elsewhere = stranger.client.storage.from('assets')
  expect((await elsewhere.createSignedUrl(path, 900)).error).not.toBeNull()
  expect((await elsewhere.upload(`${workspaceId}/mockup-ref/other.png`, new Blob(['a']))).error).not.toBeNull()
  // It stays for as long as a provider may need it.
  await runJobs('remove-old-references')
  expect((await files.download(path)).error).toBeNull()
})
