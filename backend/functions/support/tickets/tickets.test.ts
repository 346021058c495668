import { expect, it } from 'vitest'
import { callFunction, member, newPerson, newVisitor } from '~/tools/testPeople'

const failure = { subject: `[ERR-${crypto.randomUUID()}] Cannot read rows`, type: 'live_bug', priority: 'high' }

it('files a failure for the person it happened to, and shows it to support', async () => {
  const { client, userId } = await newPerson()
  const { data, error } = await client.functions.invoke('submit-support-ticket', { body: failure })
  expect(error).toBeNull()
  const support = await member('nadia')
  const { data: ticket } = await support
    .from('hub_support_tickets')
    .select('subject, created_by, category, priority, status')
    .eq('ticket_number', data.ticket_number)
    .single()
  expect(ticket).toEqual({
    subject: failure.subject,
    created_by: userId,
    category: 'automated_error',
    priority: 'high',
    status: 'new',
  })
  const { data: own } = await client.from('hub_support_tickets').select('id, subject').single().throwOnError()
  expect(own.subject).toBe(failure.subject)

  const answer = { ticketId: own.id, subject: 'Re: your report', bodyText: 'It is mended' }
  await callFunction(support, 'support-send-reply', answer)
  const { data: answers } = await client.from('support_ticket_events').select('payload').throwOnError()
  expect(answers).toMatchObject([{ payload: { body_text: 'It is mended' } }])
})

it('takes the report of a page that never started, from nobody', async () => {
  const body = { subject: 'Boot failure (timeout): app never mounted', debugReport: { online: true } }
  const { data } = await newVisitor().functions.invoke('platform-feedback', { body })
  expect(data).toMatchObject({ success: true })
})

it('refuses a ticket that says nothing', async () => {
  const { error } = await newVisitor().functions.invoke('submit-support-ticket', { body: { subject: ' ' } })
  expect(error.context.status).toBe(400)
})
