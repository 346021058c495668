import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam>>
type Client = Team['people'][keyof Team['people']]['client']

const turns = [
  { speaker: 'Maya', text: 'The March price holds for all the stores of Nordhem.', start: 0, end: 4 },
  {
    speaker: 'Jonas',
    text: "Good. I'll send Nordhem the store plans by Friday. The stores want the plans.",
    start: 5,
    end: 9,
  },
]
const text = turns.map((turn) => `${turn.speaker}: ${turn.text}`).join('\n')

async function newRecording(client: Client, workspaceId: string, more: object = {}) {
  const id = crypto.randomUUID()
  const row = { id, workspace_id: workspaceId, text, speakers: turns, duration_seconds: 9, recording_type: 'audio' }
  await client
    .from('notetaker_transcriptions')
    .insert({ ...row, ...more })
    .throwOnError()
  return id
}

const newNumber = () => `+4722${Math.floor(Math.random() * 1e6)}`.padEnd(11, '0')

const read = async (client: Client, id: string) =>
  (await client.from('notetaker_transcriptions').select('*').eq('id', id).maybeSingle().throwOnError()).data

it('works a recording through without an AI, and again only what did not finish', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client } = people.editor
  const id = await newRecording(client, workspaceId)
  const process = (body: object = {}) =>
    client.functions.invoke('notetaker-process-completed-session', { body: { transcription_id: id, ...body } })
  expect((await process()).error).toBeNull()
  await runJobs('process-recording')
  const first = await read(client, id)
  expect(first?.processing_status).toEqual({
    detecting_speakers: 'complete',
    generating_title: 'complete',
    summarising_ai: 'complete',
    extracting_action_items: 'complete',
  })
  expect(first?.summary).toMatchObject({ summary: expect.stringContaining('Nordhem') })
  expect(first?.action_items).toMatchObject([
    { text: "I'll send Nordhem the store plans by Friday.", assignee: 'Jonas' },
  ])
  const corrected = { p_id: id, p_turn: 0, p_text: 'The May price holds for all the stores of Nordhem.' }
  await client.rpc('correct_turn', corrected).throwOnError()
  await runJobs('process-recording', new Date(Date.now() + 60_000))
  expect((await read(client, id))?.summary).toMatchObject({ summary: expect.stringContaining('May price') })
  // Two people change different things of one item, and neither loses theirs.
  const item = { p_id: id, p_item: 'ill send nordhem the store plans by friday' }
  await Promise.all([
    client.rpc('update_action_item', { ...item, p_changes: { completed: true } }).throwOnError(),
    client.rpc('update_action_item', { ...item, p_changes: { taskId: 'a task' } }).throwOnError(),
  ])
  await client.from('notetaker_transcriptions').update({ title: null, summary: null }).eq('id', id).throwOnError()
  await process({ reprocess_stages: ['extracting_action_items'] })
  await runJobs('process-recording')
  expect(await read(client, id)).toMatchObject({ summary: null, action_items: [{ completed: true, taskId: 'a task' }] })
  // Others neither read it nor have it worked through, whatever their role.
  expect(await read(people.owner.client, id)).toBeNull()
  const foreign = await people.owner.client.functions.invoke('notetaker-process-completed-session', {
    body: { transcription_id: id },
  })
  expect(foreign.error).not.toBeNull()
  const segment = { session_id: id, workspace_id: workspaceId, segment_number: 1, transcript_text: 'I will pay.' }
  expect((await people.owner.client.from('notetaker_recording_segments').insert(segment)).error?.code).toBe('42501')
  await client.from('notetaker_recording_segments').insert(segment).throwOnError()
})

it('keeps a promise with the task that was made of it', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const action_item = { id: 'plans', text: 'Send the store plans' }
  const transcription_id = await newRecording(client, workspaceId, { action_items: [action_item] })
  const { data: task } = await client.functions.invoke('notetaker-route-action-item', {
    body: { transcription_id, action_item, destination: 'task' },
  })
  for (const [status, completed] of [
    ['done', true],
    ['in_progress', false],
  ] as const) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await client.from('hub_tasks').update({ status }).eq('id', task.id).throwOnError()
    // oxlint-disable-next-line no-await-in-loop -- the same
    expect(await read(client, transcription_id)).toMatchObject({ action_items: [{ ...action_item, completed }] })
  }
})

it('opens a recording to whoever was in its meeting, and to administrators once the workspace says so', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { client, userId } = people.editor
  const meeting_id = crypto.randomUUID()
  const backend = backendItself()
  const meeting = { id: meeting_id, workspace_id: workspaceId, title: 'Glaze talk', host_id: userId }
  await backend.from('meetings').insert(meeting).throwOnError()
  const id = await newRecording(client, workspaceId, { meeting_id })
  const seen = async () => {
    const found = await Promise.all([people.owner, people.viewer].map((one) => read(one.client, id)))
    return found.map((row) => row !== null)
  }
  expect(await seen()).toEqual([false, false])
  const visit = {
    meeting_id,
    workspace_id: workspaceId,
    user_id: people.viewer.userId,
    joined_at: new Date().toISOString(),
  }
  await backend.from('video_meeting_participants').insert(visit).throwOnError()
  expect(await seen()).toEqual([false, true])
  const settings = { meetings_admin_oversight: true }
  await backend.from('workspaces').update({ settings }).eq('id', workspaceId).throwOnError()
  expect(await seen()).toEqual([true, true])
  // A series is one meeting: last week's recording is for those of last week.
  const day = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()
  const former = await newRecording(client, workspaceId, { meeting_id, started_at: day(7), ended_at: day(7) })
  expect(await read(people.viewer.client, former)).toBeNull()
  // Whoever was there corrects it, administrators only read.
  const correct = (one: Client) => one.rpc('correct_turn', { p_id: id, p_turn: 0, p_text: 'The price holds.' })
  expect((await correct(people.owner.client)).error?.code).toBe('42501')
  await correct(people.viewer.client).throwOnError()
  expect((await read(client, id))?.edited_text).toMatch(/^Maya: The price holds\.\nJonas: Good\./)
})

it('writes a report of a talk in any language, which whoever held the session corrects', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const said = 'أشكو من بقعة حمراء. قطرها 8 مم. سنبدأ بالكريم.'
  const id = await newRecording(client, workspaceId, { text: said, speakers: null, is_session: true })
  const body = { session_id: id, report_type: 'soap' }
  const { data: report } = await client.functions.invoke('notetaker-generate-session-report', { body })
  expect(report.content).toBe(`## Subjective\n${said}`)
  const share = { transcription_id: id, email: people.viewer.email, notify: false }
  await client.functions.invoke('notetaker-share-recording', { body: share })
  const content = '## Plan\nسنبدأ بالكريم.'
  const correct = (one: Client) =>
    one.rpc('correct_report', { p_id: id, p_report: report.report_id, p_content: content })
  expect((await correct(people.viewer.client)).error).not.toBeNull()
  await correct(client).throwOnError()
  expect((await read(people.viewer.client, id))?.reports).toMatchObject([{ content, is_unedited: false }])
})

it('puts only recordings that one may read into the knowledge base, and takes them out with the recording', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client } = people.editor
  const id = await newRecording(client, workspaceId)
  const row = { workspace_id: workspaceId, entity_type: 'transcription', entity_id: id, status: 'processing' }
  expect((await people.owner.client.from('rag_indexed_documents').insert(row)).error?.code).toBe('23503')
  await client
    .from('rag_indexed_documents')
    .insert({ ...row, transcription_id: id })
    .throwOnError()
  await runJobs('read-document')
  // There, too, it is found by those alone who may open it.
  const find = async (one: Client) => {
    const asked = { p_workspace_id: workspaceId, p_question: 'price for Nordhem stores' }
    return (await one.rpc('search_knowledge', asked).throwOnError()).data.length
  }
  expect([await find(client), await find(people.owner.client)]).toEqual([1, 0])
  expect((await people.owner.client.from('rag_indexed_documents').select('id').throwOnError()).data).toEqual([])
  const indexed = () => client.from('rag_indexed_documents').select('status').eq('entity_id', id).throwOnError()
  expect((await indexed()).data).toEqual([{ status: 'indexed' }])
  await client.from('notetaker_transcriptions').delete().eq('id', id).throwOnError()
  expect((await indexed()).data).toEqual([])
})

it('asks a client by a text, and keeps their consent once, for them alone', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const { email, userId } = people.viewer
  // Whoever has an account is known to read German.
  await people.viewer.client.from('profiles').update({ locale: 'de' }).eq('user_id', userId).throwOnError()
  const contact_id = crypto.randomUUID()
  const contact = { id: contact_id, workspace_id: workspaceId, first_name: 'Henrik', last_name: 'Dahl', email }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const request = { id: crypto.randomUUID(), workspace_id: workspaceId, contact_id, phone: newNumber() }
  const send = () => client.functions.invoke('notetaker-send-consent', { body: request })
  expect([(await send()).error, (await send()).error]).toEqual([null, null])
  const texts = await sentTo(request.phone)
  expect(texts).toHaveLength(1)
  expect(texts[0]?.text).toContain('möchte Ihr Gespräch aufnehmen')
  const consentToken = texts[0]?.link.href.split('/').at(-1)
  const ask = async (name: string, token = consentToken) => {
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
      method: 'POST',
      headers: { apikey: 'sb_publishable_local', authorization: 'Bearer sb_publishable_local' },
      body: JSON.stringify({ consentToken: token, signatureData: 'digital_acknowledgment_1' }),
    })
    return (await answer.json()) as object
  }
  expect(await ask('notetaker-open-consent')).toMatchObject({ patient_name: 'Henrik Dahl', state: 'ready' })
  expect(await ask('notetaker-open-consent', 'another')).toHaveProperty('error')
  await Promise.all([ask('notetaker-sign-consent'), ask('notetaker-sign-consent')])
  expect(await ask('notetaker-open-consent')).toMatchObject({ state: 'signed' })
  const { data } = await client.from('notetaker_consent_records').select('contact_id, granted').throwOnError()
  expect(data).toEqual([{ contact_id, granted: true }])
  // Nobody writes such a word for somebody else.
  expect((await client.from('notetaker_consent_records').insert({ contact_id })).error?.code).toBe('42501')
})

it('says that a link has expired, and changes nothing then', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const contact = { id: crypto.randomUUID(), workspace_id: workspaceId, first_name: 'Ingrid', last_name: 'Solberg' }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const id = crypto.randomUUID()
  const phone = newNumber()
  const body = { id, workspace_id: workspaceId, contact_id: contact.id, phone }
  await client.functions.invoke('notetaker-send-consent', { body })
  const expires_at = new Date(Date.now() - 60_000).toISOString()
  await backendItself().from('notetaker_sms_consent_requests').update({ expires_at }).eq('id', id).throwOnError()
  const [sent] = await sentTo(phone)
  const ask = (name: string) =>
    client.functions.invoke<{ state?: string }>(name, {
      body: { consentToken: sent?.link.href.split('/').at(-1), signatureData: 'x' },
    })
  expect((await ask('notetaker-open-consent')).data?.state).toBe('expired')
  expect((await ask('notetaker-sign-consent')).error).not.toBeNull()
  const { data } = await client.from('notetaker_sms_consent_requests').select('status').eq('id', id).throwOnError()
  expect(data).toEqual([{ status: 'sent' }])
})
