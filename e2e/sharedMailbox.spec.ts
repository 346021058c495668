import { expect, test } from '@playwright/test'
import { createTransport } from 'nodemailer'
import { newTeam } from './people'
import { signIn } from './signIn'

test('two colleagues share the mail of customers: they see each other, leave notes, and make one ticket of it', async ({
  page,
  request,
  browser,
}) => {
  const { owner, member, workspace_id: workspaceId } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const emailAddress = `support@${owner.mailbox.emailAddress.split('@')[1]}`
  const justification = 'Customers write here for help'
  const data = { mailbox: { emailAddress, mailboxType: 'shared', justification } }
  await owner.client.functions.invoke('mail-admin', { body: { action: 'create_mailbox', workspaceId, data } })
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const from = '"Ingrid Solberg" <ingrid@nordhem.example>'
  await server.sendMail({ from, to: emailAddress, subject: 'Chipped plates', text: 'Three of forty' })

  const inbox = `/intelligence/mail?mailbox=${emailAddress.replace('@', '%40')}`
  const colleague = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, inbox), signIn(colleague, member.email, inbox)])
  await page.getByRole('link', { name: /Chipped plates/ }).click()
  await colleague.getByRole('link', { name: /Chipped plates/ }).click()
  await expect(page.getByText('Bo Vik is reading this, too')).toBeVisible()
  await colleague.keyboard.press('r')
  await expect(page.getByText('Bo Vik is writing a reply')).toBeVisible()

  const note = page.getByRole('textbox', { name: 'Note to colleagues' })
  await note.click()
  await page.keyboard.type('They asked before')
  await page.keyboard.press('Enter')
  await expect(colleague.getByRole('region', { name: 'Internal' })).toContainText('They asked before')

  const sender = page.getByRole('region', { name: 'Sender' })
  await sender.getByRole('button', { name: 'Add to customers' }).click()
  await expect(sender.getByRole('link', { name: 'Ingrid Solberg' })).toBeVisible()
  await page.getByRole('button', { name: 'Make a ticket' }).click()
  const ticket = colleague.getByRole('region', { name: 'Ticket' }).getByRole('link', { name: /Chipped plates/ })
  await ticket.click()
  await colleague.getByRole('link', { name: 'Chipped plates', exact: true }).press('Enter')
  await expect(colleague.getByRole('region', { name: 'Internal' })).toBeVisible()
})
