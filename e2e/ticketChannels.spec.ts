import { createHmac } from 'node:crypto'
import { expect, test, type Page } from '@playwright/test'
import { createTransport } from 'nodemailer'
import { newOwner } from './people'
import { signIn } from './signIn'

const openMenu = async (page: Page, entry: string) => {
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: entry }).click()
}

test('requests come in by mail, from a file and from inside, and those that say the same stand together', async ({
  page,
  request,
}) => {
  test.slow()
  const { client, email, workspace_id: workspaceId } = await newOwner(request, 'Kiln intake')
  const order = { action: 'provision_department_mailbox', workspaceId, data: { department: 'support' } }
  const { data } = await client.functions.invoke('mail-admin', { body: order })
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const mail = { from: 'Mats Haugen <mats@havn.example>', to: data.mailbox.email_address }
  for (const subject of ['Card payment fails', 'New colours'])
    await server.sendMail({ ...mail, subject, text: 'See above' })

  await signIn(page, email, '/customers/support?tab=inbox')
  await expect(page.getByRole('tab', { name: 'Inbox 2' })).toBeVisible()
  await page.getByRole('link', { name: 'New colours' }).click()
  await page.getByRole('button', { name: 'Put away' }).click()
  await expect(page.getByRole('link', { name: 'New colours' })).toBeHidden()
  await page.getByRole('link', { name: 'Card payment fails' }).click()
  await page.getByRole('button', { name: 'Make a ticket' }).click()
  await expect(page.getByText('No email is waiting here')).toBeVisible()

  await openMenu(page, 'Import')
  const lines = [
    'Card payment fails again',
    'The card payment fails',
    'Card payment always fails',
    '',
    'Payment by card fails',
  ]
  await page.getByLabel('Or paste rows').fill(['Subject,Name', ...lines.map((subject) => `${subject},Kari`)].join('\n'))
  await page.getByRole('button', { name: 'Match columns' }).click()
  await expect(page.getByText('Line 5')).toBeVisible()
  await page.getByRole('button', { name: 'Import 4 tickets' }).click()
  await page.getByRole('tab', { name: 'All open 5' }).click()
  await openMenu(page, 'Find similar')
  await expect(page.getByText('Grouped 5 tickets into 1 group')).toBeVisible()
  await page.getByRole('tab', { name: 'Groups 1' }).click()
  await page.getByRole('table', { name: 'Groups' }).getByRole('link').click()
  await expect(page.getByText('5 similar')).toBeVisible()
  await page
    .getByRole('button', { name: /out of the group/ })
    .last()
    .click()
  await expect(page.getByText('4 similar')).toBeVisible()
  await page.getByRole('button', { name: 'Mark as resolved' }).click()
  await expect(page.getByText('Group marked as resolved')).toBeVisible()

  await page.goto('/customers/support/settings/channels')
  await page.getByLabel('Screen recording').uncheck()
  await page.getByLabel('Title').fill('Tell the kiln')
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByRole('button', { name: 'Save changes' })).toBeHidden()
  await page.getByRole('button', { name: 'Help' }).click()
  await page.getByRole('button', { name: 'Report or ask' }).click()
  const form = page.getByRole('dialog', { name: 'Tell the kiln' })
  await form.getByRole('radio', { name: 'Kiln intake' }).check({ force: true })
  await form.getByLabel('Subject').fill('The board is empty')
  await expect(form.getByRole('button', { name: 'Record the screen' })).toBeHidden()
  await form.getByRole('button', { name: 'Send' }).click()
  await expect(page.getByRole('dialog', { name: /Ticket TKT-\d+ created/ })).toBeVisible()
})

test('a WhatsApp message becomes a ticket, is answered there, and leads to an issue in Jira', async ({
  page,
  request,
}) => {
  test.slow()
  const { email } = await newOwner(request, 'Kiln channels')
  const [account, customer] = [String(Date.now()), `47${Date.now()}`]
  await signIn(page, email, '/customers/support/settings/channels')
  await page.getByRole('button', { name: 'Connect account' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Connect account' }).click()
  await expect(dialog.getByText('Please fill in all required fields')).toBeVisible()
  await dialog.getByLabel('ID of the phone number').fill(account)
  await dialog.getByLabel('Name').fill('Shop')
  await dialog.getByLabel('Access token', { exact: true }).fill(`token-${account}`)
  await dialog.getByLabel('App secret', { exact: true }).fill('app secret')
  await dialog.getByRole('button', { name: 'Connect account' }).click()
  const shop = page.getByRole('listitem', { name: 'Shop' })
  await expect(shop.getByText('Connected')).toBeVisible()
  await shop.getByText('What to enter at Meta').click()
  const address = await shop.getByText('/social-webhook/').innerText()

  const jira = page.getByRole('listitem', { name: 'Jira' })
  await jira.getByRole('button', { name: 'Connect' }).click()
  await jira.getByLabel(/^Address/).fill('kiln.atlassian.net')
  await jira.getByLabel('Email address').fill('kiln@halden.example')
  await jira.getByLabel('API token').fill('jira-token')
  await jira.getByRole('button', { name: 'Connect' }).click()
  await expect(jira.getByText('Connected')).toBeVisible()

  const text = { id: crypto.randomUUID(), from: customer, timestamp: '1779000000', text: { body: 'Is it oven-safe?' } }
  const contacts = [{ wa_id: customer, profile: { name: 'Linnea Ek' } }]
  const value = { metadata: { phone_number_id: account }, contacts, messages: [text] }
  const call = { object: 'whatsapp_business_account', entry: [{ id: 'shop', changes: [{ value }] }] }
  const signature = createHmac('sha256', 'app secret').update(JSON.stringify(call)).digest('hex')
  const headers = { 'x-hub-signature-256': `sha256=${signature}`, 'content-type': 'application/json' }
  expect((await request.post(new URL(address).pathname, { headers, data: JSON.stringify(call) })).ok()).toBe(true)

  await page.getByRole('link', { name: 'Tickets' }).first().click()
  await page.getByRole('link', { name: 'Is it oven-safe?' }).click()
  await expect(page.getByText('To Linnea Ek on WhatsApp')).toBeVisible()
  await page.getByRole('textbox', { name: 'Reply' }).fill('Up to 220 degrees')
  await page.getByRole('button', { name: 'Send reply' }).click()
  await expect(page.getByText('Message sent')).toBeVisible()
  await page.getByRole('button', { name: 'Create issue' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Create issue' }).click()
  const details = page.getByRole('region', { name: 'Jira' })
  await expect(details.getByText('To Do')).toBeVisible()
  await expect(details.getByRole('link', { name: /KILN-\d+ Is it oven-safe/ })).toBeVisible()
})
