/*
 * Checks recruitment on two levels. Helpers for markup, job forms, offers and background checks
 * run on plain values, while the other tests go through the database, file storage and server
 * functions. There, people act through their own clients, so a refusal or an empty list shows what
 * a role may do, and backendItself makes changes such as an envelope being signed or declined.
 * Flows that need a job start from newJobs. Many reads have no workspace filter, so their exact
 * lists hold only as long as a person sees nothing beyond the workspace made for that test.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'
import { tickPart } from './backgroundCheck'
import { jobColumns, jobFormOf } from './job/jobForm'
import { emptyOffer, fromRequisition, shareText, type Requisition } from './recruitment'
import { renderRecruitmentMarkdown } from './recruitmentMarkdown'

// The first case needs escaping to come before the stars, or the tags made from them would be
// escaped too. In the second, a star followed by a space opens no emphasis, so a multiplication
// stays as typed. The third mixes both bullet signs in one list and has no blank line after the
// heading, which still ends its block.
it.each([
  ['a <b> & **big *small* one**', '<p>a &lt;b&gt; &amp; <strong>big <em>small</em> one</strong></p>'],
  ['2 * 3 * 4', '<p>2 * 3 * 4</p>'],
  [
    '## Duties\n* load\n- fire\n\nMore\nwords',
    '<h2>Duties</h2><ul><li>load</li><li>fire</li></ul><p>More<br>words</p>',
  ],
  ['Subject: Hi\n---\nBye', '<p class="lead"><strong>Hi</strong></p><hr><p>Bye</p>'],
])('shows written text as markup: %s', (text, html) => {
  // Compared as an exact string, so a stray line break or an empty paragraph between blocks fails
  // as well.
  expect(renderRecruitmentMarkdown(text)).toBe(html)
})

it('looks for one person at least, and describes a job by the beginning of its ad', () => {
  const form = jobFormOf(undefined, 'EUR', null)
  // Values at the edge: spaces around the title, no positions at all, and an ad of 1200
  // characters, of which the description keeps the first 500.
  const written = jobColumns({ ...form, title: ' Potter ', positions_count: 0, ad_content: 'x'.repeat(1200) })
  expect(written).toMatchObject({ title: 'Potter', positions_count: 1, department: null })
  expect(written.description).toHaveLength(500)
})

// The result of fromRequisition is meant to be laid over the form, so a key that is missing from
// it matters as much as a value: it leaves what the form already has.
it('fills an offer from the ad without touching what was typed', () => {
  // The two ends differ so that the test can tell which one is taken: the upper, 11.4, goes before
  // the lower, 11.
  const pay = { salary_min: 11, salary_max: 11.4, salary_currency: 'NOK', salary_frequency: 'hourly' }
  const job = { title: 'Potter', employment_type: 'full_time', ...pay }
  const typed = { ...emptyOffer('USD'), position: 'Master potter' }
  expect(fromRequisition(typed, job as Requisition, true)).toMatchObject({
    position: 'Master potter',
    salary: 11.4,
    salary_frequency: 'hourly',
  })
  // An amount of one's own keeps its period.
  const monthly = { ...typed, salary: 1900, salary_frequency: 'monthly' }
  // With 1900 typed, the hourly period of the ad must not come along, or a monthly wage would turn
  // into 1900 an hour.
  expect(fromRequisition(monthly, job as Requisition, true)).not.toHaveProperty('salary_frequency')
  // The last argument says that the currency was chosen by hand. The key is then left out
  // altogether, and with false in the next check the NOK of the ad comes in.
  expect(fromRequisition(typed, job as Requisition, true)).not.toHaveProperty('currency')
  expect(fromRequisition(typed, job as Requisition, false)).toMatchObject({ currency: 'NOK' })
  // Without department and location the middle line is empty and gets filtered out, which leaves
  // the opening and the closing sentence.
  expect(shareText({ title: 'Potter', department: null, location: null }, '', '').split('\n')).toHaveLength(2)
})

// Each call gets the result of the one before, so the steps build on one another: nothing ticked,
// one part, both parts, and one taken back.
it('follows a background check by the parts that have come back, and keeps all else that is known', () => {
  const requested = {
    source: 'fair',
    background_check: { id: 'one', package: 'identity', status: 'pending', progress: 0 },
  }
  // One of two parts is back, so progress is 1 / 2 = 50 and the status leaves pending. The source
  // beside the check and the id within it have to survive the change.
  const half = tickPart(requested, 'identity', true)
  expect(half).toMatchObject({ source: 'fair', background_check: { id: 'one', status: 'in_progress', progress: 50 } })
  const whole = tickPart(half, 'rightToWork', true)
  expect(whole).toMatchObject({ background_check: { status: 'completed', progress: 100 } })
  // Taking the tick back gives exactly the earlier state, so status and progress must follow from
  // the ticked parts and nothing may remain of the completed state.
  expect(tickPart(whole, 'rightToWork', false)).toEqual(half)
})

/** A workspace with one published job and one that is not. */
async function newJobs() {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // The ids are made here rather than by the database, so that tests can name both jobs without
  // reading them back.
  const [open, draft] = [crypto.randomUUID(), crypto.randomUUID()]
  const jobs = [
    { id: open, workspace_id, title: 'Potter', status: 'published' },
    { id: draft, workspace_id, title: 'Secret', status: 'draft' },
  ]
  // Written through the owner's client, so the rights of an owner are exercised too. throwOnError
  // makes a failed setup stop the test here instead of in a later assertion.
  await owner.client.from('job_requisitions').insert(jobs).throwOnError()
  // A new visitor for each request: nothing of an earlier one, such as a session, can explain the
  // answer.
  const ask = (body: object) => callFunction(newVisitor(), `careers?workspace=${workspace_id}`, body)
  // Opens or closes the careers page. newJobs itself does not call it, so a test can look at the
  // page before it has been opened.
  const show = (is_open: boolean) =>
    owner.client.rpc('save_careers_page', { p_workspace_id: workspace_id, p_page: { is_open } }).throwOnError()
  return { workspace_id, owner, editor, open, draft, ask, show }
}

// The steps depend on their order: the page is closed, then opened, then somebody applies, then
// each role looks at what came in, and at last the candidate is deleted and the traces are
// searched.
it('lets anybody read published jobs and apply once, as long as the page is open', async () => {
  const { workspace_id, owner, editor, open, draft, ask, show } = await newJobs()
  // A page that has not been opened answers 404, the same as a job that is not published further
  // down.
  expect(await ask({ action: 'view' })).toEqual({ refused: 404 })
  await show(true)
  // toMatchObject wants arrays of equal length, so this also fails if the draft shows up beside
  // the published job.
  expect(await ask({ action: 'view' })).toMatchObject({ jobs: [{ id: open }] })
  // A file of real size: 200,000 bytes become 266,668 characters in base64, so the request has to
  // carry far more than a short form would. The text at the start is what marks a PDF.
  const cv = { type: 'pdf', data: Buffer.from('%PDF-1.7 '.padEnd(200_000)).toString('base64') }
  // The applicant brings their own id, which stays the same for both attempts below. The capital
  // in the address is there to see it stored in lower case.
  const person = { id: crypto.randomUUID(), first_name: 'Siv', last_name: 'Moe', email: 'Siv@moe.example', cv }
  expect(await ask({ action: 'apply', job: draft, ...person })).toEqual({ refused: 404 })
  // Sending the same application again gets the same friendly answer, as after a lost connection,
  // but the next check finds a single candidate.
  for (const _ of [1, 2]) expect(await ask({ action: 'apply', job: open, ...person })).toEqual({ applied: true })
  // The stage is read through its relation, since the candidate's row refers to it and does not
  // hold the name.
  const { data } = await owner.client.from('candidates').select('*, stage:recruitment_pipeline_stages(name)')
  expect(data).toMatchObject([{ email: 'siv@moe.example', source: 'careers_page', stage: { name: 'Applied' } }])
  // The answer comes in the language of the thanks.
  const writtenTo = { p_workspace_id: workspace_id, p_address: person.email }
  expect((await owner.client.rpc('written_language', writtenTo)).data).toBe('en')
  const news = owner.client.from('notifications').select('link').eq('type', 'candidate_applied')
  // One entry although the application was sent twice, so the repeat must not notify anybody
  // again.
  expect((await news).data).toEqual([{ link: `/hr/recruitment/jobs/${open}` }])
  // The fallback to an empty path is for the type checker; the assertion above has already made
  // sure that there is a row.
  const path = data?.[0]?.cv_path ?? ''
  expect((await owner.client.storage.from('hr-documents').download(path)).error).toBeNull()
  // The same path with another role: knowing where the file lies must not be enough to read it.
  expect((await editor.client.storage.from('hr-documents').download(path)).error).not.toBeNull()
  // Row rights hide rows instead of raising an error, so a reader without access gets an empty
  // list here, where the download above gives an error.
  expect((await editor.client.from('candidates').select()).data).toEqual([])
  const log = (client: typeof owner.client) => client.from('activity_log').select().eq('action', 'candidate_applied')
  // The owner's 1 proves that the entry exists, without which the editor's 0 would say nothing.
  expect([(await log(owner.client)).data?.length, (await log(editor.client)).data?.length]).toEqual([1, 0])
  // Whoever is deleted leaves neither their papers nor their address behind.
  await owner.client.from('candidates').delete().eq('id', person.id).throwOnError()
  // The file goes in a job of its own and not in the delete, so the job has to run before storage
  // is asked.
  await runJobs('remove-files')
  // Asked as the backend and not as the owner, whose access might end together with the candidate
  // and look like a removed file.
  expect((await backendItself().storage.from('hr-documents').download(path)).error).not.toBeNull()
  const { data: told } = await backendItself().from('activity_log').select('details').eq('workspace_id', workspace_id)
  // The details are searched as one text, so the address is found under whatever key it stands.
  // Lower case is the form in which it was stored.
  expect(JSON.stringify(told)).not.toContain('siv@moe.example')
})

// Whole amounts such as 11 must show as 11.00 here, because beside 11.40 a rounded hourly wage
// would mislead.
it('names pay by the hour with its cents in ads and offers', async () => {
  const { workspace_id, owner } = await newJobs()
  const ad = { title: 'Baker', salary_min: 11, salary_max: 11.4, salary_currency: 'EUR', salary_frequency: 'hourly' }
  expect(await callFunction(owner.client, 'generate-job-ad', ad)).toMatchObject({
    ad_content: expect.stringContaining('€11.00 – €11.40 an hour'),
  })
  // The salary is given as text this time, and 11.9 still has to be written as 11.90.
  const pay = { salary: '11.9', currency: 'EUR', salary_frequency: 'hourly' }
  const offer = { mode: 'generate', workspace_id, position: 'Baker', candidate: {}, ...pay }
  expect(await callFunction(owner.client, 'generate-offer-letter', offer)).toMatchObject({
    document_text: expect.stringContaining('€11.90 an hour'),
    compliance: ['start'],
  })
  const abroad = await callFunction(owner.client, 'generate-offer-letter', { ...offer, language: 'ca' })
  // The dot in the pattern stands for the space before the euro sign, which number formatting may
  // write as a non-breaking one. The list of compliance notes differs by language: one entry
  // above, none here.
  expect(abroad).toMatchObject({ document_text: expect.stringMatching(/11,90.€ l’hora/), compliance: [] })
})

it('counts an offer as sent once its mail is on the way', async () => {
  const { workspace_id, owner, editor, open } = await newJobs()
  const email = `${crypto.randomUUID()}@moe.example`
  // One candidate has an address and one has none, which is the difference between an offer that
  // can be mailed and one that cannot.
  const [known, unknown] = [crypto.randomUUID(), crypto.randomUUID()]
  const candidates = [
    { id: known, email, first_name: 'Siv' },
    { id: unknown, email: null, first_name: 'Per' },
  ].map((one) => ({ ...one, workspace_id, requisition_id: open }))
  await owner.client.from('candidates').insert(candidates).throwOnError()
  // Offers take over the id of their candidate, so that known and unknown name both the person and
  // the offer below.
  const offers = [known, unknown].map((id) => ({ id, workspace_id, candidate_id: id, letter_html: '<p>Join us</p>' }))
  await owner.client.from('candidate_offers').insert(offers).throwOnError()
  const send = (client: typeof owner.client, offerId: string) =>
    callFunction(client, 'send-offer', { offerId, subject: 'Offer' })
  expect(await send(editor.client, known)).toEqual({ refused: 403 })
  // Refused before anything is marked: the last check of this test finds this offer still a draft.
  expect(await send(owner.client, unknown)).toEqual({ refused: 422 })
  // The second call also reports success, yet the mailbox holds a single message, so a double
  // click cannot mail an offer twice.
  for (const _ of [1, 2]) expect(await send(owner.client, known)).toEqual({ sent: true })
  expect(await sentTo(email)).toHaveLength(1)
  const { data } = await owner.client.from('candidate_offers').select('id, status')
  // Turned into an object by id, because the query asks for no order and the rows may come either
  // way round.
  expect(Object.fromEntries((data ?? []).map(({ id, status }) => [id, status]))).toEqual({
    [known]: 'sent',
    [unknown]: 'draft',
  })
})

// Hiring and signing can happen in either order, and whichever comes second has to bring the
// contract about. Both runs expect the same result.
it.each(['before', 'after'])(
  'keeps the signed offer among the contracts of whoever was hired %s it',
  async (moment) => {
    const { workspace_id, owner, open } = await newJobs()
    const [candidate, envelope, employee] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
    const person = { id: candidate, workspace_id, requisition_id: open, first_name: 'Siv' }
    await owner.client.from('candidates').insert(person).throwOnError()
    await owner.client
      .from('inkvalor_envelopes')
      .insert({ id: envelope, workspace_id, name: 'Offer for Siv' })
      .throwOnError()
    // The offer ties the candidate to the envelope, which is the path from a signature to the
    // employee.
    const offer = { workspace_id, candidate_id: candidate, envelope_id: envelope, letter_html: '<p>Join us</p>' }
    await owner.client.from('candidate_offers').insert(offer).throwOnError()
    const hire = () =>
      owner.client
        .from('employees')
        .insert({ id: employee, workspace_id, legal_name: 'Siv', candidate_id: candidate })
        .throwOnError()
    // A signature is played by setting the envelope to completed as the backend; no signer is
    // needed for this.
    const sign = () =>
      backendItself().from('inkvalor_envelopes').update({ status: 'completed' }).eq('id', envelope).throwOnError()
    // One after the other, since running both at once would leave the order to chance, and the
    // order is what is tested.
    for (const act of moment === 'before' ? [hire, sign] : [sign, hire]) await act()
    const { data } = await owner.client.from('employee_contracts').select('title, status, html_content, employee_id')
    // Exactly one contract. Its title is the name of the envelope and its content is the letter of
    // the offer, so both sources have to be joined.
    expect(data).toEqual([
      { title: 'Offer for Siv', status: 'signed', html_content: '<p>Join us</p>', employee_id: employee },
    ])
    expect((await owner.client.from('candidates').select('status')).data).toEqual([{ status: 'hired' }])
  },
)

it('says beside an offer why it was declined', async () => {
  const { workspace_id, owner, open } = await newJobs()
  const [candidate, envelope_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await owner.client.from('candidates').insert({ id: candidate, workspace_id, requisition_id: open }).throwOnError()
  await owner.client.from('inkvalor_envelopes').insert({ id: envelope_id, workspace_id, name: 'Offer' }).throwOnError()
  await owner.client
    .from('candidate_offers')
    .insert({ workspace_id, candidate_id: candidate, envelope_id })
    .throwOnError()
  const service = backendItself()
  const signer = { workspace_id, envelope_id, name: 'Siv', email: 'siv@moe.example' }
  // The signer's row with the reason is written before the envelope turns to declined, so the
  // reason can be found at the moment the offer takes over the status.
  await service
    .from('inkvalor_envelope_signers')
    .insert({ ...signer, status: 'declined', decline_reason: 'Too far away' })
    .throwOnError()
  await service.from('inkvalor_envelopes').update({ status: 'declined' }).eq('id', envelope_id).throwOnError()
  const { data } = await owner.client.from('candidate_offers').select('status, decline_reason')
  // Both values arrive on the offer although the test wrote them to two other tables.
  expect(data).toEqual([{ status: 'declined', decline_reason: 'Too far away' }])
})

it.each(['turned down', 'deleted'])('lets nobody sign an offer once the candidate is %s', async (act) => {
  const { workspace_id, owner, open } = await newJobs()
  const [candidate, envelope_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await owner.client.from('candidates').insert({ id: candidate, workspace_id, requisition_id: open }).throwOnError()
  await owner.client.from('inkvalor_envelopes').insert({ id: envelope_id, workspace_id, name: 'Offer' }).throwOnError()
  const offer = { workspace_id, candidate_id: candidate, envelope_id }
  await owner.client.from('candidate_offers').insert(offer).throwOnError()
  // The envelope has to be out for signing first, as otherwise there would be nothing to withdraw.
  await backendItself().from('inkvalor_envelopes').update({ status: 'sent' }).eq('id', envelope_id).throwOnError()
  const rows = owner.client.from('candidates')
  // Both ways of losing a candidate are built on the same query and narrowed to the one id before
  // it runs.
  await (act === 'deleted' ? rows.delete() : rows.update({ status: 'rejected' })).eq('id', candidate).throwOnError()
  expect((await owner.client.from('inkvalor_envelopes').select('status')).data).toEqual([{ status: 'voided' }])
  // It can go out anew if they are taken on after all.
  const { data } = await owner.client.from('candidate_offers').select('status, envelope_id')
  // Deleting the candidate takes the offer along. Turning them down keeps it, but cuts it loose
  // from the voided envelope.
  expect(data).toEqual(act === 'deleted' ? [] : [{ status: 'draft', envelope_id: null }])
})

it('shows all of HR what employees and candidates sign, and nobody else what a colleague has sent', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'hr_admin', 'editor')
  const { owner, hr_admin, editor } = people
  const [contract, offer, other] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  await owner.client
    .from('inkvalor_envelopes')
    .insert([
      { id: contract, workspace_id, name: 'Contract', metadata: { employee_id: crypto.randomUUID() } },
      { id: offer, workspace_id, name: 'Offer', metadata: { candidate_id: crypto.randomUUID() } },
      { id: other, workspace_id, name: 'Rent', metadata: {} },
    ])
    .throwOnError()
  // Sorted by name, so the lists can be compared as they are.
  const seen = async ({ client }: typeof owner) =>
    (await client.from('inkvalor_envelopes').select('name').order('name').throwOnError()).data.map(({ name }) => name)
  // What opens an envelope to HR is the employee or candidate named in its metadata. The ids there
  // are random and belong to nobody, so naming one is enough. The rent contract has neither and
  // stays hidden.
  expect(await seen(hr_admin)).toEqual(['Contract', 'Offer'])
  expect(await seen(editor)).toEqual([])
  await backendItself()
    .from('inkvalor_envelopes')
    .update({ status: 'sent' })
    .eq('workspace_id', workspace_id)
    .throwOnError()
  // Recalling follows the same line as seeing: HR may recall the contract that the owner sent, but
  // not the rent.
  const recall = (id: string) => hr_admin.client.rpc('recall_envelope', { p_id: id })
  expect((await recall(contract)).error).toBeNull()
  // 42501 is the PostgreSQL code for insufficient privilege. Checking it rules out that the call
  // failed for another reason.
  expect((await recall(other)).error).toMatchObject({ code: '42501' })
})

// Both offers go to the same candidate, each with an envelope of its own.
it('lets nobody sign the offer that a newer one replaces', async () => {
  const { workspace_id, owner, open } = await newJobs()
  const candidate_id = crypto.randomUUID()
  await owner.client.from('candidates').insert({ id: candidate_id, workspace_id, requisition_id: open }).throwOnError()
  // The first round is complete, with its envelope sent, before the second begins, so there is a
  // live envelope to be replaced.
  for (const name of ['First', 'Second']) {
    const envelope_id = crypto.randomUUID()
    /* oxlint-disable no-await-in-loop -- the second follows the first */
    await owner.client.from('inkvalor_envelopes').insert({ id: envelope_id, workspace_id, name }).throwOnError()
    await owner.client.from('candidate_offers').insert({ workspace_id, candidate_id, envelope_id }).throwOnError()
    await backendItself().from('inkvalor_envelopes').update({ status: 'sent' }).eq('id', envelope_id).throwOnError()
    /* oxlint-enable no-await-in-loop */
  }
  const { data } = await owner.client.from('inkvalor_envelopes').select('name, status').order('name')
  expect(data).toEqual([
    { name: 'First', status: 'voided' },
    { name: 'Second', status: 'sent' },
  ])
})

it('takes a former colleague back without their last day', async () => {
  const { workspace_id, owner, editor } = await newJobs()
  const id = crypto.randomUUID()
  // Holds what has to change, the status, together with what has to stay, the job title.
  const gone = { id, workspace_id, legal_name: 'Kari Moe', employment_status: 'terminated', job_title: 'Potter' }
  await owner.client
    .from('employees')
    .insert({ ...gone, end_date: '2026-01-31' })
    .throwOnError()
  // Tried before the owner does it, so the refusal cannot come from the person being back already.
  expect((await editor.client.rpc('rehire_employee', { p_id: id })).error).not.toBeNull()
  // An empty job title means no new one: Potter is still there afterwards.
  await owner.client.rpc('rehire_employee', { p_id: id, p_start: '2027-02-01', p_job_title: '' }).throwOnError()
  const { data } = await owner.client.from('employees').select().eq('id', id).single()
  expect(data).toMatchObject({
    // Until then.
    employment_status: 'onboarding',
    end_date: null,
    start_date: '2027-02-01',
    job_title: 'Potter',
  })
})

// The second name shows that the stage is found even after a workspace has put its own word in
// place of Offer. In the first run the renaming changes nothing.
it.each(['Offer', 'Vertragsangebot'])(
  'moves whoever gets an offer to the stage “%s”, and tells those who are turned down',
  async (name) => {
    const { workspace_id, owner, editor, open } = await newJobs()
    await owner.client.from('recruitment_pipeline_stages').update({ name }).eq('name', 'Offer').throwOnError()
    // The time in the address keeps mails of earlier runs out of the mailbox that is counted
    // below.
    const email = `siv-${Date.now()}@example.com`
    const candidate = { id: crypto.randomUUID(), workspace_id, requisition_id: open, first_name: 'Siv', email }
    await owner.client.from('candidates').insert(candidate).throwOnError()
    // The offer is inserted as sent right away, and that alone has to move the candidate; no test
    // step touches their stage.
    await owner.client
      .from('candidate_offers')
      .insert({ workspace_id, candidate_id: candidate.id, status: 'sent' })
      .throwOnError()
    const { data } = await owner.client.from('candidates').select('stage:recruitment_pipeline_stages(name)').single()
    expect(data).toEqual({ stage: { name } })
    const no = {
      candidateId: candidate.id,
      reason: 'Too far',
      mail: { subject: 'Your application', text: 'Thank you.' },
    }
    expect(await callFunction(editor.client, 'reject-candidate', no)).toEqual({ refused: 403 })
    // Turning somebody down twice succeeds both times, but they must not read it twice, as the
    // single mail below shows.
    for (const _ of [1, 2]) expect(await callFunction(owner.client, 'reject-candidate', no)).toEqual({ rejected: true })
    const mails = await sentTo(email)
    expect(mails.map(({ text }) => text)).toEqual(['Thank you.'])
    const { data: left } = await owner.client.from('candidates').select('status, rejection_reason')
    // The reason is kept for colleagues on the candidate, while the mail above holds just the text
    // written for the applicant.
    expect(left).toEqual([{ status: 'rejected', rejection_reason: 'Too far' }])
  },
)
