/*
 * Takes one upload ticket through its life against a running backend: an editor makes it, somebody
 * outside the team sends a file with it, and the editor takes that file in. On the way it checks
 * that expiry stops new files but not one already under way, and that the ticket is worth no more
 * than the rights of its maker. The steps share one project and one ticket, so their order
 * matters.
 */
import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'
import { backendAddress } from '~/packages/db/backendSettings'

it('lets a phone send a file into a film, and nobody make a ticket for a film of others', async () => {
  const { workspaceId, people } = await newTeam('editor')
  const stranger = await newPerson()
  const id = crypto.randomUUID()
  await askProjects(people.editor, 'POST', { id, name: 'Kiln', workspace_id: workspaceId, project_type: 'video' })
  const ask = (client: typeof stranger.client, body: object) => callFunction(client, 'mobile-upload-ticket', body)
  expect(await ask(stranger.client, { action: 'make', project_id: id })).toEqual({ refused: 403 })

  const { ticket } = await ask(people.editor.client, { action: 'make', project_id: id })
  const film = { ticket, name: 'kiln.webm', type: 'video/webm' }
  const { path, storage_key } = await ask(stranger.client, { action: 'file', ...film })
  // The address is handed out but nothing is stored yet, so the report finds no object.
  expect(await ask(stranger.client, { action: 'sent', ...film, storage_key })).toEqual({ refused: 404 })
  const headers = { 'content-type': film.type }
  const sent = await fetch(`${backendAddress}${path}`, { method: 'PUT', headers, body: 'film' })
  expect(sent.status).toBe(200)
  // On a slow line the code has ended meanwhile, and somebody has made a new one.
  const end = () => {
    // A minute in the past is too late to ask for a new file, yet well within the hours in which a
    // finished upload may be reported.
    const ended = { expires_at: new Date(Date.now() - 60_000).toISOString() }
    return backendItself().from('video_upload_tickets').update(ended).eq('project_id', id).throwOnError()
  }
  await end()
  await ask(people.editor.client, { action: 'make', project_id: id })
  expect(await ask(stranger.client, { action: 'file', ...film })).toEqual({ refused: 404 })
  expect(await ask(stranger.client, { action: 'sent', ...film, storage_key })).toEqual({ name: 'kiln.webm' })
  // The editor may open later.
  const waiting = { action: 'waiting', project_id: id }
  expect(await ask(stranger.client, waiting)).toEqual({ refused: 403 })
  // This removes nothing, because rows are deleted only for the user they belong to. The editor's
  // list below still holds the file.
  await ask(stranger.client, { action: 'taken', storage_keys: [storage_key] })
  expect(await ask(people.editor.client, waiting)).toEqual({
    files: [{ storage_key, name: film.name, type: film.type }],
  })
  await ask(people.editor.client, { action: 'taken', storage_keys: [storage_key] })
  expect(await ask(people.editor.client, waiting)).toEqual({ files: [] })
  // Taking a file in removes its row from the waiting list; the stored object stays.
  const { data } = await people.editor.client.storage.from('assets').download(storage_key ?? '')
  expect(await data?.text()).toBe('film')

  await backendItself()
    .from('memberships')
    .update({ module_permissions: { create: 'view' } })
    .match({ workspace_id: workspaceId, user_id: people.editor.userId })
    .throwOnError()
  // The report of the finished file has prolonged the ticket, so it is the lost right and not the
  // expiry that refuses here.
  expect(await ask(stranger.client, { action: 'file', ...film })).toEqual({ refused: 403 })
  await end()
  // Expiry is looked at before the rights, so the same ticket now gives 404 instead of 403.
  expect(await ask(stranger.client, { action: 'open', ticket })).toEqual({ refused: 404 })
})
