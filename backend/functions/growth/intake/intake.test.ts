import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'
import { findRequest } from './judgeRequest'

it.each([
  ['Plates for our hotel', 'We need 240 plates from May. Could you send us a quote? +47 22 33 44 55', true],
  ['Wedding', 'Hei, vi er interessert i kopper til et bryllup. Har dere en prisliste?', true],
  ['Assiettes', 'Bonjour, pourriez-vous nous envoyer vos tarifs pour notre restaurant ?', true],
  ['Koppar', 'Hej! Vi behöver nya koppar till kontoret. Kan ni skicka en offert?', true],
  ['Filiżanki', 'Dzień dobry, proszę o cennik dla naszej kawiarni.', true],
  ['お皿について', 'ホテル用のお皿の見積もりをお願いします。', true],
  ['Merci', 'C’était une belle visite. À bientôt au printemps.', false],
  ['Thank you', 'It was a lovely visit. See you in spring.', false],
])('knows whether "%s" asks for something', (subject, text, isRequest) =>
  expect(findRequest(subject, text).confidence >= 0.3).toBe(isRequest),
)

it('takes mail to the sales team, and makes one deal of a request', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin', 'editor')
  const { client } = people.editor
  const backend = backendItself()
  const own = { workspace_id }
  const mailbox = { ...own, id: crypto.randomUUID(), mailbox_type: 'shared' }
  const domain = `${workspace_id.slice(0, 8)}.example`
  await backend
    .from('mail_mailboxes')
    .insert({ ...mailbox, email_address: `hello@${domain}` })
    .throwOnError()
  await backend
    .from('workspace_department_mailboxes')
    .insert({ ...own, department: 'sales', mailbox_id: mailbox.id })
    .throwOnError()
  const readers = [people.owner, people.editor].map(({ userId: user_id }) => ({
    ...own,
    mailbox_id: mailbox.id,
    user_id,
  }))
  await backend.from('mail_shared_mailbox_members').insert(readers).throwOnError()
  const arrive = (subject: string, from_address: string, more = {}) =>
    backend.from('mail_messages').insert({
      ...own,
      mailbox_id: mailbox.id,
      folder: 'inbox',
      subject,
      from_name: 'Kari Lunde',
      from_address,
      body_text: 'We need 240 plates. Could you send us a quote?',
      message_id_header: `<${crypto.randomUUID()}@mail.example>`,
      ...more,
    })
  await arrive('Re: Plates', 'Kari@solhytta.example').throwOnError()
  await arrive('Sale!', 'news@shop.example', { ai_category: 'newsletter' }).throwOnError()
  await arrive('Lunch', `hello@${domain}`).throwOnError()
  await runJobs('read-sales-mail')
  const intake = async () => {
    const read = client.from('hub_sales_intake').select('id, subject, status, error, deal_id').order('subject')
    return (await read.throwOnError()).data
  }
  const rows = await intake()
  expect(rows.map(({ subject, status, error }) => [subject, status, error])).toEqual([
    ['Lunch', 'dismissed', 'own_mail'],
    ['Re: Plates', 'new', null],
    ['Sale!', 'dismissed', 'newsletter'],
  ])
  // Who does not read the mailbox neither finds its requests nor hears of them.
  expect((await people.admin.client.from('hub_sales_intake').select('id').throwOnError()).data).toEqual([])
  const told = backend
    .from('notifications')
    .select('user_id')
    .match({ ...own, type: 'contact_request' })
  expect((await told.throwOnError()).data).toEqual([{ user_id: people.owner.userId }])

  const accept = async () => (await client.rpc('accept_sales_intake', { p_id: rows[1]!.id }).throwOnError()).data
  const [first, second] = await Promise.all([accept(), accept()])
  expect(second).toBe(first)
  const deals = client
    .from('hub_deals')
    .select('id, name, contact:hub_contacts(first_name, last_name, email), company:hub_companies(name, domain)')
  expect((await deals.throwOnError()).data).toEqual([
    {
      id: first,
      name: 'Plates',
      contact: { first_name: 'Kari', last_name: 'Lunde', email: 'kari@solhytta.example' },
      company: { name: 'Solhytta', domain: 'solhytta.example' },
    },
  ])
  const stranger = (await newTeam('owner')).people.owner.client
  expect((await stranger.rpc('accept_sales_intake', { p_id: rows[2]!.id })).error?.code).toBe('42501')

  // Once the mailbox is gone, its requests go to those who manage sales.
  await backend.from('mail_mailboxes').delete().eq('id', mailbox.id).throwOnError()
  expect(await intake()).toEqual([])
  expect((await people.admin.client.from('hub_sales_intake').select('id').throwOnError()).data).toHaveLength(3)
  await people.admin.client.rpc('accept_sales_intake', { p_id: rows[2]!.id }).throwOnError()
})
