/*
 * Follows email sequences from saving to the last mail: who is taken in, when each mail leaves,
 * and what ends or stops a run. The tests up to the last share one workspace, mailbox and list,
 * made once in beforeAll, and sequences saved earlier stay active on that list. Somebody who joins
 * later can therefore be in several sequences, so later tests look for their own by sequence_id or
 * by subject. Time is moved in two ways: letPass sets the last mail back, and runJobs takes a
 * later clock.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, newTeam, runJobs, sentTo } from '~/tools/testPeople'

const backend = backendItself()
/**
 * A domain of its own for each run, so that the mails found for an address are those of this run.
 */
const at = `${crypto.randomUUID()}.example`
const hour = 3600_000
let workspace_id: string
let people: Awaited<ReturnType<typeof newTeam<'editor' | 'auditor'>>>['people']
let list: string

/**
 * Each call gives a new id, and it is by this id that a sequence knows a step again after a
 * change. The name takes the place of {first_name} when the mail leaves: One, Ingrid.
 */
const step = (name: string, delay_minutes: number, more: object = {}) => ({
  id: crypto.randomUUID(),
  name,
  delay_minutes,
  subject: `${name}, {first_name}`,
  body: `This is ${name}`,
  ...more,
})
type Step = ReturnType<typeof step>

/**
 * The revision is the one the caller last saw, 0 for a new sequence, and the answer is the next
 * one: 0 gives 1, 1 gives 2. What stands in more wins over the defaults, as it is spread last.
 */
const save = (id: string, revision: number, steps: Step[], more: object = {}, who: 'editor' | 'auditor' = 'editor') =>
  people[who].client.rpc('save_sequence', {
    p_workspace_id: workspace_id,
    p_sequence: {
      id,
      revision,
      name: 'After the fair',
      status: 'active',
      trigger_type: 'list_added',
      list_id: list,
      from_email: `team@${at}`,
      ...more,
    },
    p_steps: steps,
  })

/**
 * The address is made in lower case, but one given in more is taken as it stands, which a test
 * below uses for capitals.
 */
async function newPerson(name: string, more: object = {}) {
  const row = { id: crypto.randomUUID(), workspace_id, first_name: name, email: `${name}@${at}`.toLowerCase(), ...more }
  await backend.from('hub_contacts').insert(row).throwOnError()
  return row
}
const join = (contact_id: string) =>
  backend.from('segment_members').insert({ workspace_id, segment_id: list, contact_id }).throwOnError()
/**
 * The newest mail comes first, so expected lists read backwards in time.
 */
const subjects = async (name: string) => (await sentTo(`${name}@${at}`.toLowerCase())).map(({ subject }) => subject)
/**
 * Returns all runs of a contact, one for each sequence that has taken the person in.
 */
const runOf = async (contact_id: string) =>
  (await backend.from('hub_sequence_enrollments').select('*').eq('contact_id', contact_id).throwOnError()).data

/** The server may have begun by itself. */
const expectMails = (name: string, expected: string[]) =>
  expect
    .poll(
      async () => {
        await runJobs('send-sequence-mail')
        return subjects(name)
      },
      { timeout: 10_000 },
    )
    .toEqual(expected)

/** As if the last mail had left so long ago. */
const letPass = async (contact_id: string, hours: number) => {
  // A mail must have left already. Without a run, or with an empty last_sent_at, this throws
  // instead of passing quietly.
  const [run] = await runOf(contact_id)
  // Counted from the mail and not from now: sent at 12:00 with hours 3 becomes 09:00. The time of
  // the first run is then written to all runs of the contact.
  const earlier = new Date(Date.parse(run!.last_sent_at!) - hours * hour).toISOString()
  await backend
    .from('hub_sequence_enrollments')
    .update({ last_sent_at: earlier })
    .eq('contact_id', contact_id)
    .throwOnError()
}

beforeAll(async () => {
  const team = await newTeam('editor', 'auditor')
  workspace_id = team.workspaceId
  people = team.people
  // The address is the default from_email of save. Another address is refused, as the first test
  // shows.
  const mailbox = { workspace_id, email_address: `team@${at}`, mailbox_type: 'shared', is_active: true }
  await backend.from('mail_mailboxes').insert(mailbox).throwOnError()
  const found = await backend
    .from('contact_segments')
    .insert({ workspace_id, name: 'Fair' })
    .select('id')
    .single()
    .throwOnError()
  list = found.data.id
})

it('refuses what would send blank mails by itself, and whoever may not write', async () => {
  const id = crypto.randomUUID()
  // Each try holds the steps, what differs from a valid sequence, and the message expected.
  const tries: [Step[], object, string][] = [
    [[], {}, 'Add an email first'],
    [[step('One', 0, { body: '<p></p>', body_format: 'html' })], {}, 'Each email needs a subject and a text'],
    [[step('One', 0)], { from_email: null }, 'Choose a sending mailbox first'],
    [[step('One', 0)], { list_id: null }, 'Choose the segment that begins this sequence'],
    [[step('One', 0)], { from_email: 'boss@bank.example' }, 'You cannot send from this address'],
  ]
  for (const [steps, more, message] of tries) {
    // oxlint-disable-next-line no-await-in-loop -- one id
    expect((await save(id, 0, steps, more)).error?.message).toBe(message)
  }
  expect((await save(id, 0, [step('One', 0)], {}, 'auditor')).error?.message).toBe('You may not change sequences')
  // A draft may lack all of it.
  expect((await save(id, 0, [step('One', 0, { body: '' })], { status: 'draft', list_id: null })).data).toBe(1)
})

it('sends each mail once to whoever is added, with the words of the day', async () => {
  const id = crypto.randomUUID()
  const before = await newPerson('Before')
  // On the list before the sequence is active, and so never written to by it.
  await join(before.id)
  // The minutes count from the mail before: One leaves at once, Two is due two hours after it.
  const steps = [step('One', 0), step('Two', 120), step('Three', 120)]
  await save(id, 0, steps).throwOnError()
  const ingrid = await newPerson('Ingrid')
  await join(ingrid.id)
  await expectMails('Ingrid', ['One, Ingrid'])
  expect(await subjects('Before')).toEqual([])

  // Off the list and on it again, also as another contact with the same address.
  await backend.from('segment_members').delete().eq('contact_id', ingrid.id).throwOnError()
  await join(ingrid.id)
  // Same address in capitals. Addresses are compared without regard to case, so this contact gets
  // no second series.
  await join((await newPerson('Ingrid', { email: `INGRID@${at}` })).id)
  await runJobs('send-sequence-mail')
  expect(await subjects('Ingrid')).toHaveLength(1)

  // Corrected, moved, with two put in before what she has, and with another one in its place: nobody starts again.
  const corrected = { ...steps[2]!, subject: 'Three, corrected' }
  const others = [step('Zero', 0), step('Half', 0), step('Other', 0)]
  // The new order is Zero, Half, One, Three, Two. Ingrid has One, so Three is next for her, and
  // the two put in before One are passed over.
  expect((await save(id, 1, [others[0]!, others[1]!, steps[0]!, corrected, steps[1]!])).data).toBe(2)
  // The sequence is at revision 2 by now, so a save that still names 1 is turned away and cannot
  // overwrite the newer steps.
  expect((await save(id, 1, steps)).error?.message).toMatch(/colleague has changed/)
  await letPass(ingrid.id, 24 * 21)
  // One, the last step she was sent, is no longer in the sequence, and Other stands where it was.
  // Her place has to be kept all the same: she gets neither Other nor the first two.
  await save(id, 2, [others[0]!, others[1]!, others[2]!, corrected, steps[1]!]).throwOnError()
  // After three weeks the next one leaves, and not both.
  await expectMails('Ingrid', ['Three, corrected', 'One, Ingrid'])
  // The id of One stays in sent_steps although the step is gone. Two is not due yet, since its two
  // hours began anew when Three left, and so the run is still active.
  expect(await runOf(ingrid.id)).toMatchObject([{ status: 'active', sent_steps: [steps[0]!.id, corrected.id] }])

  await people.editor.client.rpc('pause_sequence', { p_sequence_id: id }).throwOnError()
  // Three hours are more than the 120 minutes of Two, so nothing but the pause holds the mail back
  // in the next run.
  await letPass(ingrid.id, 3)
  await runJobs('send-sequence-mail', new Date(Date.now() + 24 * hour))
  expect(await subjects('Ingrid')).toHaveLength(2)
  // Pausing has raised the revision from 3 to 4. Saving with the default status, active, sets the
  // sequence going again.
  await save(id, 4, [steps[0]!, corrected, steps[1]!]).throwOnError()
  await expectMails('Ingrid', ['Two, Ingrid', 'Three, corrected', 'One, Ingrid'])
  // One run in the whole list: leaving, joining again and four saves have made no second one.
  expect(await runOf(ingrid.id)).toMatchObject([{ status: 'finished' }])
})

it('ends the series of whoever unsubscribes, and never begins it for those who have', async () => {
  const id = crypto.randomUUID()
  await save(id, 0, [step('Alpha', 0), step('Beta', 60)]).throwOnError()
  const [henrik, bente] = [
    await newPerson('Henrik'),
    await newPerson('Bente', { email_marketing_status: 'unsubscribed' }),
  ]
  await join(henrik.id)
  await join(bente.id)
  // Looks for the one subject among others, because a sequence of an earlier test may write to
  // Henrik as well.
  await expect
    .poll(async () => (await runJobs('send-sequence-mail'), subjects('Henrik')), { timeout: 10_000 })
    .toContain('Alpha, Henrik')
  // The wish belongs to the address, not to the contact. The run is read directly after it with no
  // job between, so the change itself must end it.
  await backend.from('hub_marketing_consents').update({ wants_series: false }).eq('email', henrik.email).throwOnError()
  const runs = async (contact: string) => (await runOf(contact)).find(({ sequence_id }) => sequence_id === id)
  expect(await runs(henrik.id)).toMatchObject({ status: 'ended', ended_reason: 'unsubscribed' })
  // Here the job has to run first. Until there is a run for Bente the read gives undefined, which
  // the poll takes as not yet.
  await expect
    .poll(async () => (await runJobs('send-sequence-mail'), runs(bente.id)), { timeout: 10_000 })
    .toMatchObject({ status: 'ended' })
  expect(await subjects('Bente')).toEqual([])
})

it('follows people to a new address, with what they chose at the old one', async () => {
  const id = crypto.randomUUID()
  await save(id, 0, [step('First', 0), step('Second', 60)]).throwOnError()
  const [siri, nora] = [await newPerson('Siri'), await newPerson('Nora')]
  await join(siri.id)
  await join(nora.id)
  const run = async (contact: string) => (await runOf(contact)).find(({ sequence_id }) => sequence_id === id)!
  // Both need their first mail before they move: letPass relies on it, and only Second is then
  // left to send.
  await expect
    .poll(async () => (await runJobs('send-sequence-mail'), [await run(siri.id), await run(nora.id)]), {
      timeout: 10_000,
    })
    .toMatchObject([{ sent_steps: [expect.any(String)] }, { sent_steps: [expect.any(String)] }])
  // Beyond the 60 minutes of Second, also for a mail that left a moment ago.
  const later = new Date(Date.now() + 2 * hour)
  const move = (contact: string, email: string) =>
    backend
      .from('hub_contacts')
      .update({ email: `${email}@${at}` })
      .eq('id', contact)
      .throwOnError()
  // The run holds an address of its own, which has to follow the contact. That is why email is
  // checked on the run below.
  await move(siri.id, 'siri.new')
  // Nora has the same one by now, and it gets each mail once.
  await move(nora.id, 'siri.new')
  // Siri goes first and gets Second at the shared address. With that the run of Nora has nothing
  // left to send there, and it ends without being finished.
  await letPass(siri.id, 2)
  await expect
    .poll(async () => (await runJobs('send-sequence-mail', later), run(siri.id)), { timeout: 10_000 })
    .toMatchObject({ status: 'finished', email: `siri.new@${at}` })
  await letPass(nora.id, 2)
  await expect
    .poll(async () => (await runJobs('send-sequence-mail', later), run(nora.id)), { timeout: 10_000 })
    .toMatchObject({ status: 'ended' })

  // Still subscribed, but without series. The two differ on purpose, so that a copy of the status
  // alone would not pass.
  const chosen = { wants_series: false, status: 'subscribed' }
  await backend.from('hub_marketing_consents').update(chosen).eq('email', `siri.new@${at}`).throwOnError()
  await move(siri.id, 'siri.newest')
  const wish = backend.from('hub_marketing_consents').select('wants_campaigns, wants_series')
  // The new address has a row at once, and the one refusal came along without touching campaigns.
  expect((await wish.eq('email', `siri.newest@${at}`).throwOnError()).data).toEqual([
    { wants_campaigns: true, wants_series: false },
  ])
})

it('begins for whoever comes to meet the conditions of a list, and for nobody who did before', async () => {
  // Nobody is added to this list by hand: membership follows from lead_status.
  const rules = { workspace_id, name: 'Qualified', is_dynamic: true, filter_criteria: { status: ['qualified'] } }
  const { data } = await backend.from('contact_segments').insert(rules).select('id').single().throwOnError()
  // Meets the condition before the sequence is saved, and so counts as somebody who was there
  // already.
  await newPerson('Early', { lead_status: 'qualified' })
  const late = await newPerson('Late')
  await save(crypto.randomUUID(), 0, [step('Hello', 0)], { list_id: data.id }).throwOnError()
  // This run comes while Late does not qualify yet, so that the next one finds a real change.
  await runJobs('follow-lists')
  await backend.from('hub_contacts').update({ lead_status: 'qualified' }).eq('id', late.id).throwOnError()
  await runJobs('follow-lists', new Date(Date.now() + hour))
  await expectMails('Late', ['Hello, Late'])
  // Other conditions are no reason to write to all whom they fit.
  const wider = { filter_criteria: { status: ['qualified', 'new'] } }
  await newPerson('Other')
  await backend.from('contact_segments').update(wider).eq('id', data.id).throwOnError()
  await runJobs('follow-lists', new Date(Date.now() + hour))
  await runJobs('send-sequence-mail')
  // Early was there before, and Other came in through the wider conditions, so neither gets a
  // mail.
  expect([await subjects('Early'), await subjects('Other')]).toEqual([[], []])
})

it('tells whoever goes on with it that a sequence of somebody who has left has stopped', async () => {
  // A team of its own, because one of its members leaves.
  const { workspaceId, people: team } = await newTeam('owner', 'editor')
  const segment = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Fair' }
  await backend.from('contact_segments').insert(segment).throwOnError()
  // The editor stands as the one who activated the sequence, the person who would otherwise be
  // told.
  const own = { workspace_id: workspaceId, list_id: segment.id, activated_by: team.editor.userId }
  await backend
    .from('hub_email_sequences')
    .insert({ ...own, name: 'After the fair', status: 'active', trigger_type: 'list_added' })
    .throwOnError()
  const left_at = new Date().toISOString()
  // The editor has to leave before the list is deleted, so that the news must find somebody else.
  await backend.from('memberships').update({ left_at }).eq('user_id', team.editor.userId).throwOnError()
  await team.owner.client.from('contact_segments').delete().eq('id', segment.id).throwOnError()
  const news = team.owner.client.from('notifications').select('title').eq('type', 'sequence_stopped')
  // Deleting the list has paused the sequence, and the owner is told once, with no job run in
  // between.
  expect((await news.throwOnError()).data).toEqual([{ title: 'Sequence paused: After the fair' }])
})
