import { expect, it } from 'vitest'
import { askProjects, newPerson, newTeam, runJobs } from '~/tools/testPeople'

it('deletes for good only what lies in the bin of the caller, and leaves all else whole', async () => {
  const { workspaceId, people } = await newTeam('owner', 'auditor')
  const { owner, auditor } = people
  const pages = [{ id: 'p1', name: 'Cup', width: 100, height: 50, elements: [] }]
  const make = async (project_type: string) => {
    const id = crypto.randomUUID()
    await askProjects(owner, 'POST', { id, name: project_type, workspace_id: workspaceId, pages, project_type })
    const picture = new Blob(['picture'], { type: 'image/png' })
    await owner.client.storage.from('design-thumbnails').upload(`${workspaceId}/${id}/thumbnail.png`, picture)
    return id
  }
  const [poster, photo, letter] = [await make('design'), await make('photo'), await make('document')]
  const binned = [poster, photo]
  const all = [...binned, letter]
  await askProjects(owner, 'PATCH', { ids: binned, action: 'delete' })
  for (const other of [auditor, await newPerson()])
    expect(await askProjects(other, 'PATCH', { ids: all, action: 'erase' })).toMatchObject({ erased: [], skipped: all })

  const answer = await askProjects(owner, 'PATCH', { ids: all, action: 'erase' })
  expect(answer).toMatchObject({ erased: expect.arrayContaining(binned), skipped: [letter] })
  await runJobs('remove-files', new Date(Date.now() + 3_660_000), workspaceId)
  const pictures = async (id: string) =>
    (await owner.client.storage.from('design-thumbnails').list(`${workspaceId}/${id}`)).data?.length
  expect([await pictures(poster), await pictures(letter)]).toEqual([0, 1])
  expect(await askProjects(owner, 'GET', `?id=${letter}`)).toMatchObject({ name: 'document' })
})
