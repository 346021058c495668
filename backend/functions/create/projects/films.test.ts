/*
 * Takes one film from creation through an edit of its row to its first save, and reads back both
 * the table and the GET answer. The film is read once while its row alone holds content, and again
 * when a stored file has become version 1.
 */
import { expect, it } from 'vitest'
import { askProjects, newTeam } from '~/tools/testPeople'

it('keeps the row of a film as its newest version is, and opens what was never saved', async () => {
  const { workspaceId, people } = await newTeam('editor')
  const { client } = people.editor
  const id = crypto.randomUUID()
  await askProjects(people.editor, 'POST', { id, name: 'Kiln', workspace_id: workspaceId, project_type: 'video' })
  const rows = client.from('video_projects')
  await rows
    .update({ project_data: { tracks: [], name: 'begun' } })
    .eq('id', id)
    .throwOnError()
  expect(await askProjects(people.editor, 'GET', `?id=${id}`)).toMatchObject({ project_data: { name: 'begun' } })

  const film = { tracks: [], name: 'saved', resolution: { width: 1080, height: 1920 } }
  // The key begins with workspace and project id because readContentFile answers undefined for a
  // key outside that folder.
  const content_storage_key = `${workspaceId}/${id}/${crypto.randomUUID()}.json`
  const file = new Blob([JSON.stringify(film)], { type: 'application/json' })
  const { error } = await client.storage.from('design-content').upload(content_storage_key, file)
  expect(error).toBeNull()
  const save = { id, action: 'bump-version', content_storage_key, based_on: null }
  expect(await askProjects(people.editor, 'PATCH', save)).toMatchObject({ version_number: 1 })
  const { data } = await rows.select('project_data, mode, resolution_width, canvas_height').eq('id', id).single()
  // The film has no slides, hence 'timeline'; width 1080 and height 1920 reach the columns of
  // resolution and canvas alike.
  expect(data).toEqual({ project_data: film, mode: 'timeline', resolution_width: 1080, canvas_height: 1920 })
  expect(await askProjects(people.editor, 'GET', `?id=${id}`)).toMatchObject({ content: film })
})
