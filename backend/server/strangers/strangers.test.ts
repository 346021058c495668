/*
 * Plays strangers, visitors and members with few rights against a running backend, through its
 * API, its functions, the sign-in and the port for incoming mail. Each test makes its own people
 * and random ids, so the tests share only the `backend` client, which prepares rows that the
 * people themselves do not insert here. Many tests also do what is allowed, so that a refusal
 * cannot come from something that is simply broken. Where a limit is counted, the order of the
 * calls is part of the test.
 */
import { createTransport } from 'nodemailer'
import { expect, it, vi } from 'vitest'
import {
  askProjects,
  backendItself,
  callFunction,
  newMachine,
  newPerson,
  newTeam,
  newVisitor,
  runJobs,
  sentTo,
} from '~/tools/testPeople'

const backend = backendItself()

it('opens, locks and ends no link by one of a stranger that has the same id', async () => {
  const [team, strangers] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const owner = team.people.owner.client
  const stranger = strangers.people.owner.client
  const workspace_id = team.workspaceId
  const id = crypto.randomUUID()
  const envelope = { id: crypto.randomUUID(), workspace_id, name: 'Lease', status: 'sent' }
  await backend.from('invoices').insert({ id, workspace_id, invoice_number: 'INV-1', status: 'sent' }).throwOnError()
  await backend.from('hub_booking_types').insert({ id, workspace_id, name: id }).throwOnError()
  await backend.from('inkvalor_envelopes').insert(envelope).throwOnError()
  // The signer, not the envelope, gets the shared id. Invoice, booking type and signer now all
  // have the one that the stranger takes for a link below.
  await backend
    .from('inkvalor_envelope_signers')
    .insert({ id, workspace_id, envelope_id: envelope.id, name: 'Ingrid' })
    .throwOnError()
  const open = async (p_kind: string, p_address: string) =>
    (await newVisitor().rpc('open_link', { p_kind, p_address }).throwOnError()).data
  // Fetched before the stranger makes a link with the same id, so that the last line can show that
  // an older address outlives all they do.
  const { secret } = await callFunction(owner, 'link-address', { kind: 'invoice', id })

  await stranger.from('share_links').insert({ id, workspace_id: strangers.workspaceId }).throwOnError()
  const theirs = await callFunction(stranger, 'link-address', { kind: 'file', id, password: 'mine' })
  // The stranger's address was made for a file. Opened as any of these kinds it must count as
  // ended, although a record with its id exists in each.
  for (const kind of ['signing', 'invoice', 'booking']) {
    expect(await open(kind, theirs.secret)).toMatchObject({ success: false, code: 'ended' })
  }
  // A booking page also opens by its bare id, and must still lead to the team's page while the
  // stranger's link exists.
  expect(await open('booking', id)).toMatchObject({ success: true, id })
  // Removing the stranger's link must not end the team's links with the same id.
  await stranger.from('share_links').delete().eq('id', id).throwOnError()
  expect(await open('invoice', secret)).toMatchObject({ success: true, id })
})

it('gives a project of another kind neither the id of a design nor what belongs to it', async () => {
  const [team, strangers] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const { owner } = team.people
  const stranger = strangers.people.owner
  const id = crypto.randomUUID()
  const project = { id, name: 'Vase', workspace_id: team.workspaceId }
  expect(await askProjects(owner, 'POST', project)).toMatchObject({ status: 200 })
  await owner.client.from('design_share_links').insert({ workspace_id: team.workspaceId, design_id: id }).throwOnError()

  const sheet = { id, name: 'Mine', workspace_id: strangers.workspaceId }
  const made = await stranger.client.from('spreadsheets').insert(sheet)
  // 23505 is the Postgres code for a value that must be unique and is not. The id is refused
  // although the design that has it belongs to another workspace.
  expect(made.error?.code).toBe('23505')
  expect(await askProjects(stranger, 'POST', { ...sheet, project_type: 'sheet' })).toMatchObject({ status: 409 })
  const other = { ...sheet, id: crypto.randomUUID() }
  await stranger.client.from('spreadsheets').insert(other).throwOnError()
  // Changing an id must be refused like inserting it, or a stranger could start with a free id and
  // move to the taken one.
  expect((await stranger.client.from('spreadsheets').update({ id }).eq('id', other.id)).error?.code).toBe('23505')
  // What this answers does not matter. What counts is that the design's share link is still there
  // afterwards.
  await stranger.client.from('spreadsheets').delete().eq('id', id)
  expect((await owner.client.from('design_share_links').select('id').eq('design_id', id)).data).toHaveLength(1)
})

it('goes on answering while a stranger sends mails that are made to be slow, and refuses broken ones for good', async () => {
  const team = await newTeam('owner')
  const { client, email } = team.people.owner
  const address = `${crypto.randomUUID()}@kiln.example`
  await backend
    .from('mail_mailboxes')
    .insert({ workspace_id: team.workspaceId, email_address: address, mailbox_type: 'shared' })
    .throwOnError()
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const parts = (type: string, inside: string) => `Content-Type: ${type}\r\n\r\n${inside}`
  // Each of the 3000 parts opens a boundary and holds the next part, and none is ever closed.
  const nested = Array.from(
    { length: 3000 },
    (_, index) => `Content-Type: multipart/mixed; boundary=b${index}\r\n\r\n--b${index}\r\n`,
  )
  // `raw` follows the subject without an empty line, so the first `Content-Type` in it is still a
  // header of the mail itself.
  const send = (raw: string) =>
    server.sendMail({ envelope: { from: email, to: address }, raw: `From: ${email}\r\nSubject: Hi\r\n${raw}` })
  // Each mail has 300,000 characters of one piece: 300,000 times `<`, 50,000 times `<style` or
  // 25,000 times the link, which never closes.
  const slow = ['<', '<style', '<a href="x">'].map((piece) =>
    send(parts('text/html', piece.repeat(300_000 / piece.length))),
  )
  // 554 is a permanent refusal in SMTP, so a sending server has no reason to try again. The
  // expectation is attached at once and awaited later with the slow mails, so the rejection is
  // never left unhandled.
  const broken = expect(send(nested.join(''))).rejects.toMatchObject({ responseCode: 554 })
  let longest = 0
  const mails = Promise.all([...slow, broken]).then(() => true)
  // The race gives true once all mails are answered, and undefined after 50 ms. Until then each
  // round times one plain query. A mail that fails unexpectedly rejects the race and ends the
  // test.
  while (!(await Promise.race([mails, new Promise((resolve) => setTimeout(resolve, 50))]))) {
    const start = performance.now()
    await client.from('workspaces').select('id').throwOnError()
    longest = Math.max(longest, performance.now() - start)
  }
  expect(longest).toBeLessThan(3000)
}, 60_000)

it('mails nothing that a visitor typed to an address by a booking page, and only a few bookings', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId: assigned_to } = people.owner
  const type = { id: crypto.randomUUID(), name: 'Studio visit', workspace_id, assigned_to, duration_minutes: 15 }
  await client.from('hub_booking_types').insert(type).throwOnError()
  const { secret: link } = await callFunction(client, 'link-address', { kind: 'booking', id: type.id })
  // The workspace id makes the address unique, so the count of mails below includes none from
  // other tests.
  const email = `${workspace_id}@victim.example`
  const typed = { name: 'Win at evil.example', notes: 'Pay at evil.example', timezone: 'UTC', email }
  const book = (hour: number) =>
    callFunction(newVisitor(), 'public-booking', {
      ...typed,
      link,
      action: 'book',
      id: crypto.randomUUID(),
      start: `2031-05-14T${hour}:00:00.000Z`,
    })
  // The hours need two digits to give a valid time. The five bookings are at different times and
  // made one after the other, so it is surely the sixth that is refused, and for the limit, not
  // for a taken time.
  for (const hour of [10, 11, 12, 13, 14]) expect(await book(hour)).toHaveProperty('start')
  expect(await book(15)).toEqual({ refused: 429 })
  await runJobs('tell-guests')
  // Who sees such words in a booking calls it off.
  await client.from('mail_calendar_events').delete().eq('workspace_id', workspace_id).throwOnError()
  await runJobs('tell-cancelled-guests')
  const mails = await sentTo(email)
  // Five bookings bring five mails, and calling them off brings five more. The first job must run
  // before the events are deleted for both kinds to be sent.
  expect(mails).toHaveLength(10)
  // The name of the booking type comes from the team and may be mailed. The guest's name and notes
  // both contain the other address, so either of them would show.
  expect(JSON.stringify(mails)).toContain('Studio visit')
  expect(JSON.stringify(mails)).not.toContain('evil.example')
})

it('lets one machine book twenty times a day, whatever names and pages it uses', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId: assigned_to } = people.owner
  const machine = newVisitor(newMachine())
  const book = async (link: string, time: number) => {
    // 900,000 ms are the 15 minutes of a visit, so times never overlap: 0 is 09:00 and 21, the
    // last, is 14:15. With a new address for each guest, only the machine stays the same.
    const start = new Date(Date.parse('2031-05-14T09:00:00Z') + time * 900_000).toISOString()
    const guest = { name: 'Kari', email: `${time}-${workspace_id}@people.example`, timezone: 'UTC' }
    return callFunction(machine, 'public-booking', { ...guest, link, action: 'book', id: crypto.randomUUID(), start })
  }
  const answers = []
  for (const page of [0, 1]) {
    const type = { id: crypto.randomUUID(), name: 'Visit', workspace_id, assigned_to, duration_minutes: 15 }
    await client.from('hub_booking_types').insert(type).throwOnError()
    const { secret } = await callFunction(client, 'link-address', { kind: 'booking', id: type.id })
    // Eleven tries a page make 22. The second page has taken only nine bookings when the refusals
    // begin, so the limit cannot be one for each page.
    for (let time = 0; time < 11; time++) answers.push(await book(secret, page * 11 + time))
  }
  expect(answers.filter(({ start }) => start)).toHaveLength(20)
  expect(answers.slice(20)).toEqual([{ refused: 429 }, { refused: 429 }])
})

it('asks for a code from the mail after many wrong passwords, and tells nobody who had the right one', async () => {
  const { email, password } = await newPerson()
  let machine = 0
  // Each try claims to come from another network: the 27th has the counter 26, which is `1a` in
  // hex, and so `2001:db8:0:1a::1`. Only a count for the account itself can notice them all.
  const enter = async (typed: string) => {
    const address = `${process.env.TEST_BACKEND}/auth/v1/token?grant_type=password`
    const headers = {
      'content-type': 'application/json',
      'x-forwarded-for': `2001:db8:0:${(machine++).toString(16)}::1`,
    }
    const answer = await fetch(address, { method: 'POST', headers, body: JSON.stringify({ email, password: typed }) })
    return answer.json()
  }
  await Promise.all(Array.from({ length: 100 }, () => enter('a wrong password')))
  const before = (await sentTo(email)).length
  const wrong = await enter('a wrong password')
  expect(wrong).toMatchObject({ code: 'mailed_code_needed' })
  expect((await sentTo(email)).length).toBe(before)
  // The right password gets exactly the answer of a wrong one. Any difference would tell a guesser
  // that they had found it.
  expect(await enter(password)).toEqual(wrong)
  // The mail may arrive after the answer, so this waits for it. Exactly one more than before shows
  // that wrong passwords sent none and the right one did.
  const code = await vi.waitFor(async () => {
    const mails = await sentTo(email)
    expect(mails.length).toBe(before + 1)
    return mails[0]!.code
  })
  const { data } = await newVisitor().auth.verifyOtp({ email, token: code, type: 'email' })
  expect(data.session?.user.email).toBe(email)
}, 60_000)

it('lets nobody try out the codes of an address from many machines, and its owner in all the same', async () => {
  const machine = newMachine()
  const { email, userId } = await newPerson('Åse Lund', machine)
  // The default is evaluated for each call, so every guess comes from a new machine unless one is
  // given.
  const enter = async (token: string, from = newMachine()) => {
    const { data, error } = await newVisitor(from).auth.verifyOtp({ email, token, type: 'email' })
    return data.user?.id ?? error?.code
  }
  const newCode = async () => {
    await newVisitor(machine).auth.signInWithOtp({ email })
    return (await sentTo(email))[0]!
  }
  const { code, link } = await newCode()
  // The next number, so it always has six digits and never equals the code: 000041 gives 000042,
  // and 999999 gives 000000.
  const wrong = String((Number(code) + 1) % 1_000_000).padStart(6, '0')
  const answers = await Promise.all(Array.from({ length: 25 }, () => enter(wrong)))
  // Twenty of the 25 guesses are judged and found wrong. The others meet the limit, and after that
  // even the right code is refused from a new machine.
  expect(answers.filter((answer) => answer === 'otp_expired')).toHaveLength(20)
  expect(await enter(code)).toBe('over_request_rate_limit')
  // The link in the same mail has a token of its own, which still works while the code is refused.
  const token_hash = new URL(link.href).searchParams.get('token') ?? ''
  expect((await newVisitor().auth.verifyOtp({ token_hash, type: 'magiclink' })).data.user?.id).toBe(userId)
  // A new code works from the machine on which the person signed up, although guesses from
  // elsewhere have used up the limit.
  expect(await enter((await newCode()).code, machine)).toBe(userId)
})

it('spends no AI for an account that belongs to no workspace, or names one of others', async () => {
  const [{ client }, team] = await Promise.all([newPerson(), newTeam('owner')])
  const body = { _action: 'chat', messages: [{ role: 'user', content: 'Hello' }] }
  // Gives the HTTP status of a refusal, and undefined if the function answered without an error.
  const ask = async (who: typeof client, workspace: string) => {
    const headers = { 'x-omnar-tenant-id': workspace }
    const { error } = await who.functions.invoke('ai-proxy', { body, headers })
    return error?.context.status
  }
  expect(await callFunction(client, 'ai-proxy', body)).toEqual({ refused: 403 })
  expect(await ask(client, team.workspaceId)).toBe(403)
  // The same request with the owner's own workspace goes through, so the 403 above is about
  // membership and not about the body.
  expect(await ask(team.people.owner.client, team.workspaceId)).toBeUndefined()
})

it('lets nobody wait for all that a visitor asks for at once', async () => {
  const { people } = await newTeam('owner')
  const list = () => people.owner.client.from('hub_contacts').select('id').throwOnError()
  // The first request is not timed, so that what happens only once at the start does not count as
  // waiting.
  await list()
  const visitor = newVisitor(newMachine())
  let answered = 0
  const ask = async () => {
    await visitor.rpc('open_link', { p_kind: 'booking', p_address: 'none' })
    answered++
  }
  // All 300 requests start here without being awaited, so the timed one has to compete with them.
  const asked = Promise.all(Array.from({ length: 300 }, ask))
  const start = performance.now()
  await list()
  // On a busy machine at least before most of the others.
  expect(performance.now() - start < 1000 || answered < 150).toBe(true)
  // Lets the rest finish before the test ends, and brings up an error if one of them failed.
  await asked
})

it('shows a member nothing of deals that their rights hide, in the log of events either', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const closed = { module_permissions: { crm: 'none', sales: 'none' } }
  await owner.client.from('memberships').update(closed).eq('user_id', viewer.userId).throwOnError()
  await owner.client.from('hub_deals').insert({ workspace_id, name: 'Secret takeover' }).throwOnError()
  // The payload repeats the name of the deal, so hiding the deal alone would not keep it from the
  // viewer.
  const event = { p_workspace_id: workspace_id, p_event_type: 'deal_created', p_payload: { name: 'Secret takeover' } }
  await owner.client.rpc('record_event', event).throwOnError()
  // The owner must see the event, or the viewer's empty list could just mean that nothing was
  // recorded.
  expect((await owner.client.from('events').select('payload')).data).not.toEqual([])
  expect((await viewer.client.from('events').select('payload')).data).toEqual([])
})

it('puts no mail that only claims to come from a colleague into the inbox', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const domain = `${workspace_id}.example`
  await backend.from('email_domains').insert({ workspace_id, domain, status: 'verified' }).throwOnError()
  const to = `team@${domain}`
  await backend
    .from('mail_mailboxes')
    .insert({ workspace_id, email_address: to, mailbox_type: 'shared' })
    .throwOnError()
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const proof = `dkim=pass header.d=${domain}`
  // Servers add their headers at the top. What stands below the first `Received` was there before
  // the mail reached the last server, so the sender may have written it.
  const receipt = 'Received: from somewhere\r\n'
  const result = (name: string) => `Authentication-Results: ${name}; ${proof}\r\n`
  const send = (subject: string, headers: string) =>
    server.sendMail({
      envelope: { from: `maya@${domain}`, to },
      raw: `${headers}From: maya@${domain}\r\nSubject: ${subject}\r\n\r\nPay this bill`,
    })
  // All three claim the same passing signature. The first has it in the wrong place, the second
  // from another server's name, and only the third has both right. Each is awaited, so the order
  // by `created_at` is that of the expected list.
  await send('below', receipt + result('mx.example'))
  await send('of another', result('evil.example') + receipt)
  await send('true', result('mx.example') + receipt)
  const { data } = await people.owner.client.from('mail_messages').select('subject, folder').order('created_at')
  expect(data).toEqual([
    { subject: 'below', folder: 'spam' },
    { subject: 'of another', folder: 'spam' },
    { subject: 'true', folder: 'inbox' },
  ])
})
