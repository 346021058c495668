/*
 * Checks who may send, read and answer the requests in chat_leads, and how many one sender may
 * send. The first test tries the same reads and updates as a visitor, a team owner and an
 * operator; the second counts what gets through from each sender.
 */
import { createClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'
import type { Database } from '~/packages/db/database.types'
import '~/tools/socket.mjs'
import { backendItself, newPerson, newTeam, newVisitor } from '~/tools/testPeople'

it('takes requests from visitors, and lets only operators read and answer them', async () => {
  const [operator, team] = [await newPerson('Robin'), await newTeam('owner')]
  await backendItself().from('platform_users').insert({ user_id: operator.userId }).throwOnError()
  const email = `${crypto.randomUUID()}@people.example`
  const request = { name: 'Åse Lund', email, source: 'demo' }
  // Nothing is selected after the insert, since a visitor may not read the row back.
  await newVisitor().from('chat_leads').insert(request).throwOnError()
  expect(
    (
      await newVisitor()
        .from('chat_leads')
        .insert({ ...request, status: 'completed' })
    ).error?.code,
  ).toBe('42501')

  // Gives the rows that were really changed. Rows hidden from the client yield an empty list and
  // not an error, so the length tells whether the answer went through.
  const answer = async (client: ReturnType<typeof newVisitor>) => {
    const changed = await client.from('chat_leads').update({ status: 'contacted' }).eq('email', email).select('status')
    return changed.data ?? []
  }
  for (const client of [newVisitor(), team.people.owner.client]) {
    expect((await client.from('chat_leads').select()).data ?? []).toEqual([])
    expect(await answer(client)).toEqual([])
  }
  expect(await answer(operator.client)).toEqual([{ status: 'contacted' }])
  // Who reads figures alone has no page for them.
  await backendItself().from('platform_users').update({ role: 'finance' }).eq('user_id', operator.userId).throwOnError()
  expect((await operator.client.from('chat_leads').select()).data).toEqual([])
})

it('takes a few requests of readable length from each sender', async () => {
  // Each machine is a client without a session, told apart by the address in the header.
  const from = (machine: string) =>
    createClient<Database>(process.env.TEST_BACKEND!, 'sb_publishable_local', {
      auth: { persistSession: false },
      global: { headers: { 'x-forwarded-for': machine } },
    }).from('chat_leads')
  const person = await newPerson()
  const request = { name: 'Åse Lund', email: person.email }
  const visitor = from('192.0.2.65')
  // Two rows in one request are refused, so a sender cannot get round the count with a list.
  expect((await visitor.insert([request, request])).error?.code).toBe('PGRST124')
  expect((await visitor.insert({ ...request, message: 'a'.repeat(10_001) })).error?.code).toBe('42501')
  for (const sender of [visitor, person.client.from('chat_leads')]) {
    // One more than the 20 a sender has, so at least one is turned away.
    const sent = await Promise.all(Array.from({ length: 21 }, () => sender.insert(request)))
    expect(sent.map(({ status }) => status)).toContain(429)
  }
  expect((await from('192.0.2.66').insert(request)).error).toBeNull()
  const { count } = await backendItself()
    .from('chat_leads')
    .select('*', { count: 'exact', head: true })
    .eq('email', person.email)
  // The two refused tries count as well and leave the visitor 18 of 20. The signed-in person has
  // 20 of their own, and the other machine sent one: 39.
  expect(count).toBe(18 + 20 + 1)
})
