import { bench, middleTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

/** A mailbox with so many messages, two in a hundred about cobalt, and its owner. */
async function newMailbox(count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId: user_id } = people.owner
  const mailbox_id = crypto.randomUUID()
  const mailbox = { id: mailbox_id, workspace_id, user_id, mailbox_type: 'personal' }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...mailbox, email_address: `${mailbox_id}@kiln.example` })
    .throwOnError()
  const message = (index: number) => ({
    workspace_id,
    mailbox_id,
    folder: 'inbox',
    subject: index % 50 === 0 ? `Cobalt for order ${index}` : `Order ${index}`,
    from_name: `Person ${index % 400}`,
    from_address: `person${index % 400}@people.example`,
    body_text: 'The parcel has arrived and everything is whole. We put the bowls into the window today. '.repeat(4),
    body_preview: 'The parcel has arrived and everything is whole.',
    is_read: index > 20,
    wants_reply: index % 10 === 0,
    received_at: new Date(Date.UTC(2026, 0, 1) - index * 60_000).toISOString(),
  })
  for (let first = 0; first < count; first += 2500) {
    const rows = Array.from({ length: Math.min(2500, count - first) }, (_, index) => message(first + index))
    const threads = rows.map(() => ({ id: crypto.randomUUID(), workspace_id, mailbox_id }))
    await backendItself().from('mail_threads').insert(threads).throwOnError()
    const filed = rows.map((row, index) => ({ ...row, thread_id: threads[index]!.id }))
    await backendItself().from('mail_messages').insert(filed).throwOnError()
  }
  const list = (p_query = '') =>
    client.rpc('list_mail', { p_mailbox_id: mailbox_id, p_view: 'inbox', p_query }).throwOnError()
  return {
    open: () => Promise.all([list(), client.rpc('mail_folder_summary', { p_mailbox_id: mailbox_id }).throwOnError()]),
    search: () => list('cobalt'),
  }
}

export default bench(async () => {
  const few = await newMailbox(500)
  const many = await newMailbox(50_000)
  const ratio = async (read: (mailbox: typeof few) => PromiseLike<unknown>) => {
    const [long, short] = [await middleTime(() => read(many)), await middleTime(() => read(few))]
    return `${(long / short).toFixed(1)} ×`
  }
  return {
    'A mailbox opens, 50,000 messages against 500 (at most 2)': await ratio(({ open }) => open()),
    'A search for "cobalt" in it (at most 5)': await ratio(({ search }) => search()),
  }
})
