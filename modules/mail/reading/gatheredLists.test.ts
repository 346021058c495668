import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'
import { gatheredViews, isInView, type MailRow } from './mail'

it('gathers mail by what it is, and the page agrees with the database about each', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId: user_id } = people.owner
  const mailbox_id = crypto.randomUUID()
  const mailbox = { id: mailbox_id, workspace_id, user_id, email_address: `${mailbox_id}@kiln.example` }
  await backendItself().from('mail_mailboxes').insert(mailbox).throwOnError()
  const mail = { workspace_id, mailbox_id, folder: 'inbox', from_address: 'ingrid@nordhem.example', subject: 'Hello' }
  const list = { ai_category: 'newsletter', ai_priority: 'low' }
  const mails: Record<string, object> = {
    plain: {},
    urgent: { ai_priority: 'high' },
    'urgent spam': { ai_priority: 'high', folder: 'spam' },
    'urgent, later': { ai_priority: 'high', snoozed_until: '2099-01-01' },
    'starred, put away': { is_starred: true, folder: 'archive' },
    starred: { is_starred: true, ai_priority: 'low' },
    list,
    'sent update': { subject: 'Update', folder: 'sent', is_outbound: true },
    'digest by name': { from_name: 'Clay DIGEST' },
    'INVOICE 12': { folder: 'archive', subject: 'INVOICE 12' },
    'Kvittering fra butikken': { subject: 'Kvittering', from_address: null },
    'by the sender': { from_address: 'orders@rosendal.example', ...list },
    'commande 7': { folder: 'archive', subject: 'Votre commande n° 7' },
    'no commande': { folder: 'archive', subject: 'Nous vous recommandons' },
    Rechnung: { folder: 'archive', subject: 'Ihre Rechnung' },
    'false invoice': { subject: 'Invoice', folder: 'trash' },
  }
  // Undefined columns would be written as null where others of the same request have a value.
  const usual = { is_starred: false, is_outbound: false, from_name: null, ai_category: null, ai_priority: 'medium' }
  const rows = Object.entries(mails).map(([body_preview, more]) => ({
    ...mail,
    ...usual,
    snoozed_until: null,
    ...more,
    body_preview,
  }))
  await backendItself().from('mail_messages').insert(rows).throwOnError()
  const gathered = async (p_view: string) => {
    const { data } = await client.rpc('list_mail', { p_mailbox_id: mailbox_id, p_view }).throwOnError()
    return data.map(({ body_preview }) => body_preview).sort()
  }
  const found = Object.fromEntries(await Promise.all(gatheredViews.map(async (view) => [view, await gathered(view)])))
  expect(found).toEqual({
    priority: ['urgent', 'urgent, later'],
    'ai-important': ['starred', 'urgent'],
    'ai-newsletters': ['by the sender', 'digest by name', 'list'],
    'ai-receipts': ['INVOICE 12', 'Kvittering fra butikken', 'Rechnung', 'by the sender', 'commande 7'],
    triage: ['Kvittering fra butikken', 'digest by name', 'plain', 'urgent'],
  })
  for (const view of gatheredViews) {
    const shown = rows.filter((row) => isInView(row as unknown as MailRow, view))
    expect(shown.map(({ body_preview }) => body_preview).sort(), view).toEqual(found[view])
  }
})
