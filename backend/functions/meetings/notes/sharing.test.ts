import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

async function newRecording() {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const id = crypto.randomUUID()
  const row = { id, workspace_id: workspaceId, title: 'Oak shelves', text: 'Maya: Oak.', duration_seconds: 9 }
  await people.editor.client.from('notetaker_transcriptions').insert(row).throwOnError()
  return { id, workspaceId, people }
}
type Client = ReturnType<typeof newVisitor>
const seenBy = async (client: Client, id: string) =>
  (await client.from('notetaker_transcriptions').select('title').eq('id', id).throwOnError()).data.length === 1

it('shares with a colleague and with an address, and writes to both where it is', async () => {
  const { id, workspaceId, people } = await newRecording()
  const { owner, editor, viewer } = people
  const outside = `${crypto.randomUUID()}@nordhem.example`
  const share = (client: Client, email: string) =>
    callFunction(client, 'notetaker-share-recording', { transcription_id: id, email, notify: true })
  expect(await share(viewer.client, outside)).toEqual({ refused: 403 })
  expect(await share(editor.client, viewer.email.toUpperCase())).toEqual({ isOutside: false })
  expect(await share(editor.client, outside)).toEqual({ isOutside: true })
  expect(await share(editor.client, outside)).toEqual({ isOutside: true })
  expect([await seenBy(viewer.client, id), await seenBy(owner.client, id)]).toEqual([true, false])
  // Who was given it neither changes nor shares it.
  expect((await viewer.client.rpc('correct_turn', { p_id: id, p_turn: 0, p_text: 'x' })).error?.code).toBe('42501')
  expect((await viewer.client.from('notetaker_share_links').insert({ transcription_id: id })).error?.code).toBe('42501')
  const { data: news } = await viewer.client.from('notifications').select('title, related_entity_id').throwOnError()
  expect(news).toContainEqual({ title: 'editor shared “Oak shelves” with you', related_entity_id: id })
  expect((await sentTo(viewer.email))[0]?.link.href).toContain(`/intelligence/live/ai-notes/${id}`)
  const mails = await sentTo(outside)
  const opened = await newVisitor().rpc('open_shared_recording', { p_address: mails[0]!.link.href.split('/').at(-1)! })
  expect(opened.data).toMatchObject({ success: true })
  const { data: shares } = await editor.client.from('notetaker_shares').select('id, shared_email').throwOnError()
  expect(shares).toHaveLength(2)
  // Who has left the company no longer reads it.
  await backendItself()
    .from('memberships')
    .update({ left_at: new Date().toISOString() })
    .eq('workspace_id', workspaceId)
    .eq('user_id', viewer.userId)
    .throwOnError()
  expect(await seenBy(viewer.client, id)).toBe(false)
  // Nobody reads the name of a recording that is deleted.
  await editor.client.from('notetaker_transcriptions').delete().eq('id', id).throwOnError()
  const about = backendItself().from('notifications').select('id').eq('related_entity_id', id)
  expect((await about.throwOnError()).data).toEqual([])
})

it('shows a recording by a link as often as allowed, and lets a visitor with an account keep it', async () => {
  const { id, workspaceId, people } = await newRecording()
  const { client } = people.editor
  const link = { id: crypto.randomUUID(), transcription_id: id, max_views: 2 }
  await client.from('notetaker_share_links').insert(link).throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'recording', id: link.id, password: 'kiln' })
  const guest = await newPerson()
  const open = async (p_password?: string) =>
    (await guest.client.rpc('open_shared_recording', { p_address: secret, p_password }).throwOnError()).data as {
      code?: string
      grant?: string
    }
  const view = (grant?: string) =>
    callFunction(guest.client, 'notetaker-shared-recording', { action: 'view', link: secret, grant })
  expect((await open('clay')).code).toBe('wrong_password')
  expect(await view()).toEqual({ refused: 401 })
  const { grant } = await open('kiln')
  expect(await view(grant)).toMatchObject({ title: 'Oak shelves', text: 'Maya: Oak.', is_kept: false })
  const { pass } = await view(grant)
  expect(await view(grant)).toEqual({ refused: 404 })
  expect((await open()).code).toBe('used_up')
  // The last view was theirs, and keeping it twice makes one share.
  const save = (sent: string) =>
    callFunction(guest.client, 'notetaker-shared-recording', { action: 'save', pass: sent })
  expect(await save('forged')).toEqual({ refused: 403 })
  expect([await save(pass), await save(pass)]).toEqual([{ saved: true }, { saved: true }])
  expect(await seenBy(guest.client, id)).toBe(true)
  const { data: kept } = await guest.client
    .rpc('shared_recordings', { p_workspace_id: workspaceId })
    .select('id')
    .throwOnError()
  expect(kept).toEqual([{ id }])
  const past = { max_views: null, expires_at: new Date(Date.now() - 1000).toISOString() }
  await client.from('notetaker_share_links').update(past).eq('id', link.id).throwOnError()
  expect((await open()).code).toBe('expired')
})

it('counts the figures of one person, and of the team only where administrators may see them', async () => {
  const { workspaceId, people } = await newRecording()
  const speakers = ['Maya', 'Jonas', 'Jonas'].map((speaker) => ({ speaker, text: 'Oak.', start: 0, end: 1 }))
  const insert = (client: Client, row: object) =>
    client
      .from('notetaker_transcriptions')
      .insert({ workspace_id: workspaceId, ...row })
      .throwOnError()
  await insert(people.editor.client, { duration_seconds: 80, speakers })
  await insert(people.editor.client, { duration_seconds: 3, skipped_reason: 'too_short' })
  await insert(people.viewer.client, { duration_seconds: 60 })
  const count = async (client: Client, p_scope: string) =>
    (await client.rpc('meeting_metrics', { p_workspace_id: workspaceId, p_days: 7, p_scope }).throwOnError()).data
  expect(await count(people.editor.client, 'team')).toMatchObject({
    recordings: 2,
    seconds: 89,
    speaker: 'Jonas',
    turns: 2,
  })
  expect(await count(people.owner.client, 'team')).toMatchObject({ recordings: 0, seconds: 0, speaker: null })
  const settings = { meetings_admin_oversight: true }
  await backendItself().from('workspaces').update({ settings }).eq('id', workspaceId).throwOnError()
  expect(await count(people.owner.client, 'team')).toMatchObject({ recordings: 3, seconds: 149 })
  expect(await count(people.owner.client, 'me')).toMatchObject({ recordings: 0 })

  // Administrators only read there, until somebody has left who could delete theirs.
  const remove = async () => {
    const gone = people.owner.client.from('notetaker_transcriptions').delete().eq('workspace_id', workspaceId)
    return (await gone.neq('user_id', people.owner.userId).select('user_id').throwOnError()).data
  }
  expect(await remove()).toEqual([])
  const left = { left_at: new Date().toISOString() }
  await backendItself().from('memberships').update(left).eq('user_id', people.viewer.userId).throwOnError()
  expect(await remove()).toEqual([{ user_id: people.viewer.userId }])
})

it('does after a planned meeting what its form asked for, once', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client, userId } = people.owner
  const start = new Date().toISOString()
  const event = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    title: 'Glaze talk',
    meeting_provider: 'zorvex',
    start_time: start,
    end_time: new Date(Date.now() + 600_000).toISOString(),
    follow_up_task_enabled: true,
    knowledge_base_sync_enabled: true,
    recording_enabled: true,
  }
  await client.from('mail_calendar_events').insert(event).throwOnError()
  const { data: planned } = await client
    .from('mail_calendar_events')
    .select('meeting_id, meeting_code')
    .eq('id', event.id)
    .single()
    .throwOnError()
  const wanted = await client.rpc('wanted_notes', { p_meeting_code: planned.meeting_code! }).throwOnError()
  expect(wanted.data).toEqual({
    is_host: true,
    stages: ['detecting_speakers', 'generating_title', 'extracting_action_items'],
  })
  const id = crypto.randomUUID()
  const text = 'Editor: I will send the price list to Nordhem by Friday, and we talk about the rest of it later.'
  await client
    .from('notetaker_transcriptions')
    .insert({ id, workspace_id: workspaceId, meeting_id: planned.meeting_id, text, duration_seconds: 60 })
    .throwOnError()
  const process = () => callFunction(client, 'notetaker-process-completed-session', { transcription_id: id })
  await process()
  await runJobs('process-recording')
  await process()
  await runJobs('process-recording')
  const tasks = () => client.from('hub_tasks').select('assigned_to').eq('linked_recording_id', id).throwOnError()
  await expect.poll(async () => (await tasks()).data).toEqual([{ assigned_to: people.editor.userId }])
  expect(userId).not.toBe(people.editor.userId)
  expect(
    (await client.from('rag_indexed_documents').select('id').eq('transcription_id', id).throwOnError()).data,
  ).toHaveLength(1)
})
